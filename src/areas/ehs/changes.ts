export * from '@/components/action/changes'
