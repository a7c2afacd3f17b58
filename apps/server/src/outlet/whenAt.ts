import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** Day and hour by the outlet's clock, as its customers read them. */
export const whenAt = (outlet: Outlet, time: string, lang: ContactLocale): string =>
  new Intl.DateTimeFormat(LOCALES[lang], {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
    timeZone: 'UTC',
  }).format(new Date(Date.parse(time) + utcOffsetOf(outlet) * 60_000));
