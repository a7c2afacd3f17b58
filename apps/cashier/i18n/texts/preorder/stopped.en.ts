import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stopped.id';

export const texts: SameKeys<typeof id> = {
  'preorderStopped.title': '{name}’s preorder isn’t booked',
  'preorderStopped.money': 'What went home is booked. No money was taken for this preorder.',
  'preorderStopped.again': 'Try again',
  'preorderStopped.leave': 'Drop it',
  'preorderStopped.done': '{name}’s preorder is booked. Take the deposit from the list of preorders.',
};
