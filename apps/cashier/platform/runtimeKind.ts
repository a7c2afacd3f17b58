// The animation driver asks in which of its runtimes it is, and a browser has only this one.
if (typeof document !== 'undefined') {
  const runtime = globalThis as { __RUNTIME_KIND?: number };
  runtime.__RUNTIME_KIND ??= 1;
}
