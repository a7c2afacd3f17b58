import type { Reach } from '../../api/http/serverAddress';

/** Stands beside a code that guests scan here; undefined where all can. */
export const codeReachKey = (reach: Reach): string | undefined =>
  ({ all: undefined, wifi: 'reach.inWifi', tills: 'reach.noCode', here: 'reach.noCode' })[reach];

/** Stands beside an address for people who are elsewhere; undefined where all can open it. */
export const pageReachKey = (reach: Reach): string | undefined =>
  reach === 'all' ? undefined : 'reach.onlyInShop';
