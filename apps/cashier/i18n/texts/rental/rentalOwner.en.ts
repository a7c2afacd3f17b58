/*
 * English wording for actions that need the owner's approval: asking, waiting, the possible
 * outcomes, and the phrases that name what is asked for.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalOwner.id';

/**
 * The entries from void down are fragments in lower case, fit to stand after the colon for {what}:
 * “… until 20:15: void the rental”. The 15 minutes in expired are fixed text and must follow the
 * real time limit.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.owner.ask': 'Ask the owner',
  'rental.owner.cancel': 'Take the request back',
  'rental.owner.approved': 'The owner agreed, and it is done',
  'rental.owner.rejected': 'The owner said no.',
  'rental.owner.rejectedTpl': 'The owner said no: {reason}',
  'rental.owner.expired': 'The owner hasn’t answered within 15 minutes.',
  'rental.owner.failed': 'The owner agreed, but the rental has changed since.',
  'rental.owner.waitingTpl': '{name} is waiting for the owner until {time}: {what}',
  'rental.owner.asksYouTpl': '{name} asks for your approval until {time}: {what}',
  'rental.owner.yourself': 'Answer by the message that you got, or do it yourself here.',
  'rental.owner.void': 'void the rental',
  'rental.owner.void_player': 'remove one player',
  'rental.owner.correct': 'correct the times',
  'rental.owner.fine': 'a fine',
  'rental.owner.resolve': 'started twice',
  'rental.owner.unbilled': 'bill the time',
};
