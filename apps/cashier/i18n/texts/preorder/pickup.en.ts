import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './pickup.id';

export const texts: SameKeys<typeof id> = {
  'preorderPickup.now': 'Picked up now',
  'preorderPickup.later': 'Not here yet',
  'preorderPickup.dpTpl': 'deposit {amount}',
  'preorderPickup.noDpTpl': 'deposit {amount} not paid yet',
  'preorderPickup.dayTpl': 'ready {day}',
  'preorderPickup.isReady': 'ready now',
  'preorderPickup.readyTpl': '{n} ready for pickup',
  'preorderPickup.notYet': 'Not here yet',
  'preorderPickup.unavailable': 'Unavailable',
  'preorderPickup.putOff': 'Put off the date',
  'preorderPickup.totalTpl': 'Total for {n} {n:item|items}',
  'preorderPickup.gone': '{notas} handed over.',
  'preorderPickup.takeDeposit': 'Take the deposit',
  'preorderPickup.payAhead': 'Take a deposit',
  'preorderPickup.serial': 'Serial number of {nota}',
  'preorderPickup.byName': 'Who picks it up',
  'preorderPickup.byOther': 'Somebody else picks it up?',
  'preorderPickup.ordered': 'Ordered {day}.',
  'preorderPickup.forfeit': 'The deposit is lost from {day}.',
  'preorderPickup.partOf': 'a part of {nota}',
  'preorderPickup.parts': 'some of it in {notas}',
  'preorderPickup.staying': 'Still to pick up: {goods}',
};
