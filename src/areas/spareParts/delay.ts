/** Resolves when so many milliseconds have passed. */
export const delay = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))
