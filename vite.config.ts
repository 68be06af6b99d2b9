import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: { target: 'es2022', assetsInlineLimit: 2048, chunkSizeWarningLimit: 2000, reportCompressedSize: false },
  test: { include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'demo/**/*.test.ts'], environment: 'node' },
})
