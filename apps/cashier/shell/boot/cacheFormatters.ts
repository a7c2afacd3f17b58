import { Platform } from 'react-native';

/** Android takes milliseconds to make a formatter, and a list would make one for each row. */
export function cacheFormatters(isAndroid = Platform.OS === 'android'): void {
  Intl.NumberFormat = cached(Intl.NumberFormat, isAndroid);
  Intl.DateTimeFormat = cached(Intl.DateTimeFormat, isAndroid);
  if (!isAndroid) return;
  Intl.Collator = cached(Intl.Collator, isAndroid);
  sortAndDateByCached();
}

/** Android's engine makes a formatter of its own in each call of these. */
function sortAndDateByCached(): void {
  const text = String.prototype;
  text.localeCompare = function (this: string, other, locale?: string, options?: Intl.CollatorOptions) {
    return new Intl.Collator(locale, options).compare(this, other);
  };
  // No language of the till has capitals of its own.
  text.toLocaleLowerCase = text.toLowerCase;
  text.toLocaleUpperCase = text.toUpperCase;
  Date.prototype.toLocaleDateString = function (
    locale?: Intl.LocalesArgument,
    options?: Intl.DateTimeFormatOptions,
  ) {
    return Number.isNaN(this.getTime()) ? `${this}` : new Intl.DateTimeFormat(locale, options).format(this);
  };
}

type Formatter = typeof Intl.NumberFormat | typeof Intl.DateTimeFormat | typeof Intl.Collator;

function cached<F extends Formatter>(Format: F, isAndroid: boolean): F {
  const made = new Map<string, object>();
  const get = ([locale, ...options]: unknown[]) => {
    // From Android 11 on, "zh-CN" is answered in the language of the device.
    const args = [isAndroid && locale === 'zh-CN' ? 'zh' : locale, ...options];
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
