/*
 * English texts for stock that is weighed and also counted in pieces.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pieces.id';

/**
 * The example keeps the Indonesian unit and decimal comma. Estimates divide weight by weight per
 * piece: 4.2 kg at 1.4 kg is 3.
 */
export const texts: SameKeys<typeof id> = {
  'pieces.on': 'Count the pieces, too',
  'pieces.onHint': 'For chickens, fish or melons. The stock then reads “3 ekor · 4,2 kg”.',
  'pieces.askTpl': 'Ask how many {label} are sold',
  'pieces.askHint': 'When off, the number is estimated from the weight.',
  'pieces.word': 'Counted by the',
  'pieces.nominalTpl': 'Weight of one {label}',
  'pieces.nominalHint': 'For estimates while none are in stock. After that, what is there counts.',
  'pieces.nominalNone': 'Clear',
  'pieces.lowIn': 'Warn about low stock by',
};
