/*
 * English wording for the sizes of an item: adding several at once, pricing them, ending and
 * resuming their sale, and showing stock and minimum order for each. The keys span several
 * prefixes, from catalogItemEditor to variantStock and itemRemoval, so searching for one prefix
 * finds only part of them. Failure texts state what still holds: after archiveFailed the size is
 * still sold. The offline text promises that nothing is made twice, which the resend has to live
 * up to.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './sizes.id';

/**
 * The bar has two jobs. In the presets it parts the size names, so presetsFnb lists five, Small to
 * Jumbo, and a name can't contain a bar itself. In {n:size|sizes} it parts the singular from the
 * plural: submitTpl is meant to read “Add 1 size” for 1 and “Add 3 sizes” for 3. Some texts have
 * slots without Tpl in their key, such as existingRow and rowOwn, so don't go by the key alone.
 */
export const texts: SameKeys<typeof id> = {
  'catalogItemEditor.tab.variants': 'Sizes',
  'catalogItemEditor.created.variants': 'Add sizes',
  'catalogItemEditor.variants.none': 'Sold in one size',
  'catalogItemEditor.variants.noneHint': 'Add sizes such as Small and Large, each with a price of its own.',
  'catalogItemEditor.variants.noneHintJasa':
    'Add choices such as Short hair and Long hair, each with a price of its own.',
  'catalogItemEditor.variants.add': 'Add sizes',
  'catalogItemEditor.variants.goOn': 'Go on adding sizes',
  'catalogItemEditor.variants.archived': 'No longer sold',
  'catalogItemEditor.variants.restore': 'Sell again',
  'catalogItemEditor.variants.restoreTpl': 'Sell {name} again',
  'catalogItemEditor.variants.archive': 'Stop selling',
  'catalogItemEditor.variants.archiveFailed': 'This size is still sold. Please try again.',
  'catalogItemEditor.variants.unarchiveFailed': 'This size is not back yet. Please try again.',
  'catalogItemEditor.variants.name': 'Name of the size',
  'catalogItemEditor.variants.asItem': 'Same as the item',
  'catalogItemEditor.variants.barcodeTakenTpl': '{name} has this barcode already.',
  'catalogItemEditor.variants.barcodeMistyped':
    'One digit may be wrong. Compare it with the package, or scan it.',
  'catalogItemEditor.variants.makeSku': 'Make up a SKU',
  'catalogItemEditor.generateSizes.samePrice': 'All sizes start at the price of this item.',
  'catalogItemEditor.generateSizes.hint': 'Pick the sizes, then give each its price.',
  'catalogItemEditor.generateSizes.presetsFnb': 'Small|Regular|Medium|Large|Jumbo',
  'catalogItemEditor.generateSizes.presetsProduk': '50 ml|100 ml|250 ml|500 ml|1 litre',
  'catalogItemEditor.generateSizes.presetsJasa': 'Short|Medium|Long|Child|Adult',
  'catalogItemEditor.generateSizes.own': 'Another size',
  'catalogItemEditor.generateSizes.rowPriceTpl': 'Price of {size}',
  'catalogItemEditor.generateSizes.submitTpl': 'Add {n} {n:size|sizes}',
  'catalogItemEditor.generateSizes.again': 'Send again',
  'catalogItemEditor.generateSizes.doneTpl': '{n} {n:size|sizes} added. The tills sell {n:it|them} now.',
  'catalogItemEditor.generateSizes.lonelyTpl':
    'Pick one more: what is sold for {price} today needs a name, too.',
  'catalogItemEditor.generateSizes.endsTpl':
    '{sizes} will have no special prices yet ({prices}), since the usual price differs. Add them afterwards under “Other prices”.',
  'phone.itemEditor.sizes.existing': 'exists already',
  'phone.itemEditor.sizes.existingRow': 'There is a size called {size} already.',
  'phone.itemEditor.sizes.removeRow': 'Leave out {size}',
  'phone.itemEditor.sizes.offline':
    'The server has not answered. Send it again once you are connected; nothing is made twice.',
  'phone.itemEditor.sizes.failed': 'The sizes are not saved yet. Please try again.',
  'variantStock.stockNow': 'In stock now',
  'variantStock.skipped': 'The sizes are there, but their first stock is not. Enter it under Stock.',
  'variantStock.rowStockTpl': '{qty} in stock',
  'variantStock.rowMinTpl': 'reminder at {qty}',
  'variantStock.rowOut': 'Sold out',
  'variantStock.rowNotCounted': 'Not counted yet',
  'variantMinOrder.rowOwn': 'At least {qty}',
  'variantMinOrder.rowItem': 'At least {qty}, same as the item',
  'itemRemoval.sizeToastTpl': '{name} is no longer sold',
};
