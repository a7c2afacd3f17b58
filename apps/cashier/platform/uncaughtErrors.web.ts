/** Hears of errors that nobody caught. None ends a page. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void) {
  globalThis.addEventListener?.('error', ({ error, message }) => listener(error ?? message, false));
  globalThis.addEventListener?.('unhandledrejection', ({ reason }) => listener(reason, false));
}
