/*
 * English notes on whether guests' phones can open the shop's address.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './reach.id';

/**
 * They separate three cases: not at all, on the shop's Wi-Fi, or only inside the shop.
 */
export const texts: SameKeys<typeof id> = {
  'reach.noCode': 'Guests’ phones can’t open the code yet: the server needs a domain.',
  'reach.inWifi': 'Opens while guests’ phones are in the shop’s Wi-Fi',
  'reach.onlyInShop': 'Nobody outside the shop can open this address yet: the server needs a domain.',
};
