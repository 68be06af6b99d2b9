export function findChromium(options?: { camera?: boolean }): string | undefined
