import { type ContactLocale, contactLocale } from '@meradin/domain/contact/contactLocale';
import { accounts, type UserRow } from './identity.ts';
import type { Store } from './store/store.ts';

export type LocaleOf = (user: Pick<UserRow, 'account_id'>) => ContactLocale;

/** In which people of a business read what the server writes to them by itself. */
export const userLocale =
  ({ server }: Store): LocaleOf =>
  ({ account_id }) =>
    contactLocale((account_id && server.find(accounts, account_id)?.locale) || null);
