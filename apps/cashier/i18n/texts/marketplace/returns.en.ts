/*
 * Takes staff in English through recording returned goods. Pieces are sorted into good, damaged or
 * not returned, a summary shows what will be recorded, and the last texts report success, an
 * unanswered request or a refusal.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './returns.id';

/**
 * A damaged line has two forms, so an unknown cost shows no amount: '2 Mug damaged' instead of a
 * loss of nothing. 'unsure' promises that a repeat isn't recorded twice, which holds only while
 * sending again repeats the same request. Endings like 'not_returned' are codes, not prose.
 */
export const texts: SameKeys<typeof indonesian> = {
  'mkord.ret.title': 'Returned goods',
  'mkord.ret.good': 'Still good',
  'mkord.ret.damaged': 'Damaged',
  'mkord.ret.not_returned': 'Not returned',
  'mkord.ret.recorded.good': 'recorded as good: {n}',
  'mkord.ret.recorded.damaged': 'recorded as damaged: {n}',
  'mkord.ret.recorded.not_returned': 'recorded as not returned: {n}',
  'mkord.ret.allGood': 'All back and still good',
  'mkord.ret.left': '{n} left to say',
  'mkord.ret.allRecorded': 'Recorded',
  'mkord.ret.caseNo': 'Number of the claim at {platform}, if any',
  'mkord.ret.nothingChosen': 'First say what was in the parcel.',
  'mkord.ret.ifSaved': 'This will be recorded:',
  'mkord.ret.sumGood': '{n} {name} back into stock',
  'mkord.ret.sumDamaged': '{n} {name} damaged, a loss of {money}',
  'mkord.ret.sumDamagedNoCost': '{n} {name} damaged',
  'mkord.ret.sumLost': '{n} {name} not returned, claim {money} from {platform}',
  'mkord.ret.sumLeft': '{n} {name} left for later',
  'mkord.ret.save': 'Save',
  'mkord.ret.again': 'Send again',
  'mkord.ret.unsure': 'The server hasn’t answered. Send it again: it won’t be recorded twice.',
  'mkord.ret.saved': 'Returned goods recorded',

  'error.code.marketplaceReturnOutcomeChanged':
    'Somebody else has just recorded this return. Check the figures again.',
  'error.code.marketplaceReturnNotFound': 'This return no longer exists.',
  'error.code.marketplaceReturnOutcomeInvalid': 'These figures don’t match the order.',
  'error.code.marketplaceOrderNotFound': 'This order no longer exists.',
  'error.code.marketplaceConnectionNotFound': 'This online shop is no longer connected.',
};
