type Handler = (error: unknown, isFatal?: boolean) => void;

interface RuntimeErrors {
  getGlobalHandler: () => Handler | undefined;
  setGlobalHandler: (handler: Handler) => void;
}

/** Hears of errors that nobody caught, before the handler that was there. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void) {
  try {
    const { ErrorUtils: errors } = globalThis as { ErrorUtils?: RuntimeErrors };
    const former = errors?.getGlobalHandler();
    errors?.setGlobalHandler((error, isFatal) => {
      try {
        listener(error, isFatal === true);
      } catch {
        // The former handler must hear of the first error, whatever becomes of the second.
      }
      former?.(error, isFatal);
    });
  } catch {
    // The runtime keeps its own handler.
  }
}
