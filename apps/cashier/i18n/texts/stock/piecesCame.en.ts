/*
 * English wording for receiving goods that have both pieces and a weight, with checks on unusual
 * figures and leftover stock.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './piecesCame.id';

/**
 * oddTpl compares the weight of one piece with the usual one, as in "1.2 kg/fish, usually 0.8 kg".
 */
export const texts: SameKeys<typeof id> = {
  'pieces.weight': 'Their weight',
  'pieces.priceTotal': 'Price of all',
  'pieces.perTpl': 'per {unit}',
  'pieces.oddTpl': '{one}/{label}, usually {usual}. Check the figures.',
  'pieces.oldTpl': 'The books still have {weight} but no {label}. Are old ones left?',
  'pieces.oldHowTpl': 'How many old {label} are there?',
  'pieces.oldLeftTpl': '{n} old {label}',
  'pieces.oldNone': 'All gone',
  'pieces.oldSome': 'Some left',
  'receive.lack.weight': 'Weigh them first, then enter the weight',
  'receive.lack.pieces': 'The price is for one: enter how many came',
};
