/*
 * Guides a new user in English through the first sale, then tells phone users that a tablet works
 * too. The steps cover several ways of working: paying before or after the order, sending to the
 * kitchen, timed units and tickets for things taken in. They are alternatives to pick from, not
 * one list to show from top to bottom.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './firstSale.id';

/**
 * Steps quote button labels, so they must be reworded when a button is renamed; tapPhoneTpl takes
 * its label through {show}, and “View order” there ends the sentence with that name. The texts
 * ending in Address suit tablets that open a web address instead of installing.
 */
export const texts: SameKeys<typeof id> = {
  'firstSale.title': 'Your first sale',
  'firstSale.step.addMenu': 'Add what you sell, with its price.',
  'firstSale.step.noSellable': 'Put one item on sale here.',
  'firstSale.step.tap': 'Tap what the customer buys.',
  'firstSale.step.tapPhoneTpl': 'Tap what the customer buys, then “{show}”.',
  'firstSale.step.table': 'Eating here? Choose the table.',
  'firstSale.step.tableOnly': 'Choose the guest’s table.',
  'firstSale.step.payFirst': 'Press Pay and take the money.',
  'firstSale.step.orderFirst': 'Press Pay, or Pay later while the guest is still seated.',
  'firstSale.step.sendFirst': 'Press Send to kitchen, or Send & pay if the guest pays right away.',
  'firstSale.step.startUnit': 'Open {board}, choose one and start its time.',
  'firstSale.step.endUnit': 'When they are done, press Stop & pay.',
  'firstSale.step.takeIn': 'Write the customer’s name, then save the ticket.',
  'firstSale.noPrinter': 'A printer can wait.',
  'firstSale.hide': 'Hide',
  'phone.tabletTip.title': 'It runs on tablets, too',
  'phone.tabletTip.bodyFnb': 'A tablet shows what you sell and the order side by side. Good for the counter.',
  'phone.tabletTip.bodyRetail': 'A tablet shows products and basket side by side. Good for the counter.',
  'phone.tabletTip.how':
    'Install Meradin on the tablet and sign in with the same account. Your items and sales are there already.',
  'phone.tabletTip.howByAddress':
    'Open the same address on the tablet and sign in with the same account. Your items and sales are there already.',
  'phone.tabletTip.size': 'Best with a screen of 8 inches or more.',
  'phone.tabletTip.note': 'You can go on selling with this phone.',
  'phone.tabletTip.ok': 'Got it',
  'phone.tabletTip.share': 'Send the link',
  'phone.tabletTip.shareMessage': 'Install Meradin on your tablet: {url}',
  'phone.tabletTip.shareAddress': 'Open Meradin on your tablet: {url}',
};
