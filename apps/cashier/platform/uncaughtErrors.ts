type Handler = (error: unknown, isFatal?: boolean) => void;

interface Runtime {
  ErrorUtils?: { getGlobalHandler: () => Handler | undefined; setGlobalHandler: (handler: Handler) => void };
  RN$isRuntimeReady?: () => boolean;
}

/**
 * Hears of errors that nobody caught, before the handler that was there. That one would end the program for each that it
 * holds fatal, be it of a timer; errors while drawing reach it by a way of their own.
 */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void) {
  try {
    const runtime = globalThis as Runtime;
    const former = runtime.ErrorUtils?.getGlobalHandler();
    runtime.ErrorUtils?.setGlobalHandler((error, isFatal) => {
      try {
        listener(error, isFatal === true);
      } catch {
        // The former handler must hear of the first error, whatever becomes of the second.
      }
      // A program that didn't load has nothing to go on with: ended, it starts anew when it is opened again.
      const isLoading = runtime.RN$isRuntimeReady?.() === false;
      former?.(error, isFatal === true && isLoading);
    });
  } catch {
    // The runtime keeps its own handler.
  }
}
