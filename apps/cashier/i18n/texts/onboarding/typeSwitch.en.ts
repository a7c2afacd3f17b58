/*
 * Carries the English wording for changing the type of business: what the change will do, what
 * stands in its way, which other paths are open, and what to check afterwards. Many sentences
 * depend on a number, so they carry their singular and plural forms inside the text.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './typeSwitch.id';

/**
 * A part like {count:item is|items are} holds the singular before the bar and the plural after it:
 * archiveTpl gives “1 item is archived.” or “3 items are archived.” The verb sits inside the
 * choice so that it agrees too. salesTpl says the type stays, while soldTpl still allows the turn
 * into a service business. The phone and tablet texts carry their article and a small letter
 * because they are worded for the middle of a sentence.
 */
export const texts: SameKeys<typeof id> = {
  'typeSwitch.title': 'Type of business',
  'typeSwitch.hint': 'Chose the wrong one? Change it here.',
  'typeSwitch.submit': 'Change it',
  'typeSwitch.done': 'The type of business is changed',
  'typeSwitch.archiveTpl': '{count} {count:item is|items are} archived.',
  'typeSwitch.keepGoods': 'Keep selling the goods',
  'typeSwitch.shopGoods': 'Goods of the shop that are sold here, too',
  'typeSwitch.taxOn': 'Check the taxes afterwards.',
  'typeSwitch.taxOff': 'Restaurant tax goes off.',
  'typeSwitch.noTables':
    'Tables and orders from your web page go, and after the first sale there is no way back to them.',
  'typeSwitch.silentTpl': '{count} {count:till|tills} may still hold sales that weren’t sent.',
  'typeSwitch.salesTpl':
    '{count:There is|There are} {count} {count:sale or promise|sales or promises} to customers already, so the type stays.',
  'typeSwitch.soldTpl':
    'There {count:is|are} {count} {count:sale or promise|sales or promises} to customers already. Sales stay when this outlet turns into a service business.',
  'typeSwitch.shiftTpl': '{name} has a shift open on {device}. Close it first.',
  'typeSwitch.phone': 'a phone',
  'typeSwitch.tablet': 'a tablet',
  'typeSwitch.mixTpl': 'A service can’t share a business with {count} other {count:outlet|outlets}.',
  'typeSwitch.newBizHint':
    'For another kind of business, sign up a new one with another phone number or email.',
  'typeSwitch.path.items': 'Sell goods here',
  'typeSwitch.path.newOutlet': 'Open another outlet',
  'typeSwitch.path.upgrade': 'Turn into a service business',
  'typeSwitch.path.newBiz': 'Ask for help',
  'typeSwitch.path.practice': 'It was practice: refund first',
  'vswitch.nextSteps.title': 'After the change',
  'vswitch.nextSteps.dismiss': 'Close',
  'vswitch.nextSteps.items': 'Check what you sell',
  'vswitch.nextSteps.tax': 'Check the tax',
  'vswitch.nextSteps.pb1On': 'Food and drink businesses usually charge PB1.',
  'vswitch.nextSteps.pb1Off': 'Such a business usually charges no PB1.',
  'vswitch.nextSteps.features': 'Choose its features',
};
