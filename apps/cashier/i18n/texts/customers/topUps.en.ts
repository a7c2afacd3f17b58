/*
 * English wording for top-ups whose outcome is not settled yet, written to keep the cashier from
 * collecting the same money twice.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './topUps.id';

/**
 * Shares the saldo. prefix with saldo.en.ts, so new keys must differ from those there.
 */
export const texts: SameKeys<typeof indonesian> = {
  'saldo.onItsWayTpl':
    '{amount} may already be recorded. Don’t ask for the money again: the till keeps sending it by itself',
  'saldo.stillSentTpl': 'A top-up of {amount} is still being sent. Don’t ask for the money again',
  'saldo.codeCameTpl': 'The earlier QRIS code has put {amount} on the balance already',
  'saldo.topUpNeedsConnection': 'A top-up needs a connection. Nothing was recorded',
};
