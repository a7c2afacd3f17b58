/*
 * English texts for filling a set and for saying why it can't be sold.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './bundles.id';

/**
 * {why} follows a full stop, so it must be a whole sentence.
 */
export const texts: SameKeys<typeof id> = {
  'bundles.empty': 'Nothing in it yet',
  'bundles.shortTpl': '{name}: {n} missing',
  'bundles.cantSellTpl': '{name} can’t be sold now. {why}',
  'bundlePicker.fullTpl': '{n} already. Take one off first',
  'bundlePicker.wishesTpl': '{name}: {about}',
};
