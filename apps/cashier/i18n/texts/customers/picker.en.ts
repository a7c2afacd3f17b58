/*
 * English wording for choosing a customer at the till, adding a new member on the spot and naming
 * the member tiers. The quickmember texts carry the second path, from the empty form to a number
 * that is already taken.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './picker.id';

/**
 * The phone label has an optional and a required form, so it must agree with whether phoneRequired
 * can be raised. quickmember.taken ends in a colon because the member found is meant to follow it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'customerSearch.title': 'Choose a customer',
  'customerSearch.unnamed': 'No name',
  'customerSearch.pickA11yTpl': 'Choose {name}',
  'customerSearch.sameNumberTpl': 'Choose member {name} (same number)',
  'customerSearch.pointsSuffix': 'points',
  'customerSearch.owes': 'Owes',
  'customerSearch.newTpl': '“{name}” as a new member',
  'customerSearch.new': 'New member',
  'quickmember.name': 'Name',
  'quickmember.phoneIfAny': 'Phone, if they have one',
  'quickmember.phoneNeeded': 'Phone number (required)',
  'quickmember.phone': 'Phone number',
  'quickmember.save': 'Save and choose',
  'quickmember.nameRequired': 'Enter the name first',
  'quickmember.phoneRequired': 'Enter the phone number first',
  'quickmember.taken': 'This number belongs to a member already:',
  'quickmember.errorGeneric': 'The member isn’t saved yet. Try again',
  'member.form.phoneInvalid': 'The number isn’t complete. Example: 0812 3456 7890',
  'tier.reguler': 'Regular',
  'tier.bronze': 'Bronze',
  'tier.silver': 'Silver',
  'tier.gold': 'Gold',
  'tier.karyawan': 'Staff',
  'tier.korporat': 'Company',
};
