/*
 * Gives the English wording for changing a drop-off order and for correcting the customer's name
 * and phone number. The keys are flat strings, so the dots in them group related texts by spelling
 * and create no nested objects.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './edit.id';

/**
 * Three saved texts split by balance: money still owed, settled, or overpaid. If 60,000 was paid
 * and the price drops to 50,000, savedOver names 10,000, the surplus and not the new total.
 */
export const texts: SameKeys<typeof id> = {
  'titipanEdit.title': 'Change the order',
  'titipanEdit.search': 'Find a service',
  'titipanEdit.add': 'Add',
  'titipanEdit.empty': 'Leave at least one service',
  'titipanEdit.removeTpl': 'Remove {name}',
  'titipanEdit.backTpl': 'Put {name} back',
  'titipanEdit.why': 'Why',
  'titipanEdit.reason.weight': 'Weighed again',
  'titipanEdit.reason.more': 'More items',
  'titipanEdit.reason.mistake': 'Written down wrong',
  'titipanEdit.reason.wish': 'The customer’s wish',
  'titipanEdit.saved': '{nota} changed. {amount} left to pay.',
  'titipanEdit.savedPaid': '{nota} changed, all paid.',
  'titipanEdit.savedOver':
    '{nota} changed. Overpaid by {amount}, give it back at pickup. Entered the wrong sum? Open the order’s menu, “Correct a payment”.',
  'titipanEdit.ownPlaceholder': 'Such as a soldered joint',
  'titipanEdit.asksAnew':
    'The estimate of {amount} isn’t answered yet, and ends with this price. Ask for the new one after saving.',
  'titipanEdit.tooEarly': 'The added work takes until {when}.',
  'titipanEdit.paidAheadTpl':
    '{name} is paid ahead. To use the session, remove it here and make a new drop-off at the till.',
  'titipanWho.title': 'Name and phone number',
  'titipanWho.done': '{nota} is up to date.',
};
