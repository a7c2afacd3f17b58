/** Android takes milliseconds to make a formatter, and a list would make one for each row. */
export function cacheFormatters(): void {
  Intl.NumberFormat = cached(Intl.NumberFormat);
  Intl.DateTimeFormat = cached(Intl.DateTimeFormat);
}

type Formatter = typeof Intl.NumberFormat | typeof Intl.DateTimeFormat;

function cached<F extends Formatter>(Format: F): F {
  const made = new Map<string, object>();
  const get = (args: unknown[]) => {
    // The device may travel: a formatter keeps the time zone that it was made in.
    const key = JSON.stringify([args, new Date().getTimezoneOffset()]);
    const known = made.get(key) ?? Reflect.construct(Format, args);
    made.set(key, known);
    return known;
  };
  return new Proxy(Format, {
    construct: (_target, args) => get(args),
    apply: (_target, _self, args) => get(args),
  });
}
