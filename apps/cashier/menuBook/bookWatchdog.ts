import { parseRuntimeMessage } from './messages';

/** From the first end of loading until the page says that it is ready. */
export const BOOK_READY_MS = 8_000;
/** From the start, whatever happened. */
export const BOOK_HARD_MS = 20_000;

/** A guest must not be left with an empty page: whatever keeps a book from coming up is told once. */
export function bookWatchdog(onFailure: (error: Error) => void) {
  let isOver = false;
  let ready: ReturnType<typeof setTimeout> | undefined;
  const hard = setTimeout(() => fail(new Error('menu book page never loaded')), BOOK_HARD_MS);

  function end(): void {
    isOver = true;
    clearTimeout(hard);
    clearTimeout(ready);
  }
  function fail(error: Error): void {
    if (isOver) return;
    end();
    onFailure(error);
  }
  return {
    cancel: end,
    fail,
    loaded() {
      if (!isOver)
        ready ??= setTimeout(() => fail(new Error('menu book page never said ready')), BOOK_READY_MS);
    },
    heard(data: unknown) {
      const message = parseRuntimeMessage(data);
      if (message?.t === 'ready') end();
      else if (message?.t === 'fail') fail(new Error(`menu book page: ${message.why}`));
    },
  };
}
