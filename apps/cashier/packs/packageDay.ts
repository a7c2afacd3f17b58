import { onOutletWall } from '../kit/format/clock';

/** "12 Jan" at the outlet. */
export const packageDay = (at: string, locale: string): string =>
  new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short' }).format(onOutletWall(at));
