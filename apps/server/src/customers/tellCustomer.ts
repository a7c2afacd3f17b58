import { type ContactLocale, contactLocale } from '@meradin/domain/contact/contactLocale';
import { customerGreeting } from '@meradin/domain/contact/customerGreeting';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TakeBack } from '../core/customerWriter.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import type { TimedCall } from '../core/timer.ts';

/** In which an outlet writes to its customers. */
export const messageLocale = ({ message_locale }: Pick<Outlet, 'message_locale'>): ContactLocale =>
  contactLocale(message_locale ?? null);

const GREETINGS: Record<ContactLocale, (name: string) => string> = {
  id: (name) => `Halo ${name}, `,
  en: (name) => `Hello ${name}, `,
  zh: (name) => `${name}，您好！`,
};

/** Writes to a customer in the outlet's name, unless they have no number or no message would go. */
export function tellCustomer(
  { writeToCustomer }: Pick<TimedCall, 'writeToCustomer'>,
  outlet: Pick<Outlet, 'message_locale'>,
  { name, phone: to }: { name: string; phone: string | null },
  textIn: (locale: ContactLocale) => string,
  takeBack: TakeBack,
): boolean {
  if (!to) return false;
  const locale = messageLocale(outlet);
  const text = GREETINGS[locale](customerGreeting(locale, lineWithoutLinks(name, 60))) + textIn(locale);
  return writeToCustomer(to, text, takeBack);
}
