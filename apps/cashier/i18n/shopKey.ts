import { asVertical, matchVertical, type Vertical } from '@meradin/domain/outlet/vertical';

/** Keys whose text has a variant for shops (`…Retail`); `jasa` adds one for services (`…Jasa`). */
export const SHOP_WORDING: Record<string, { jasa?: true }> = {
  'catalogItemEditor.field.isSignature': {},
  'catalogItemEditor.modifiers.hint': {},
  'catalogItemEditor.modifiers.empty.hint': {},
  'catalogItemEditor.pricingRules.tiers.hint': {},
  'catalogItemEditor.availability.schedule.hint': {},
  'catalogItemEditor.channels.label.dine_in': {},
  'catalogItemEditor.kind.menu_item': {},
  'catalogItemEditor.kind.good': {},
  'catalogItemEditor.section.kind': {},
  'catalogItemEditor.created.another': { jasa: true },
  'catalogItemEditor.titleEdit': { jasa: true },
  'catalogItemEditor.errors.saveFailed': { jasa: true },
  'catalogItemEditor.section.names': { jasa: true },
  'catalogItemEditor.field.descriptionPlaceholder': { jasa: true },
  'tempOut.row.availableHintRow': { jasa: true },
  'itemRemoval.restoredTpl': { jasa: true },
  'starterMenu.open': {},
  'starterMenu.title': {},
  'starterMenu.hint': {},
  'starterMenu.submitTpl': {},
  'starterMenu.none': {},
  'starterMenu.addedTpl': {},
  'menuManager.row.kind.menu_item': {},
  'menuManager.row.kind.good': {},
  'settings.stock.auto.countTpl': {},
  'settings.stock.auto.open': {},
  'settings.stock.toggle.alert.desc': {},
  'settings.stock.toggle.hide': {},
  'settings.stock.toggle.hide.desc': {},
  'phone.settings.notif.hideSoldOut.sub': {},
  'settings.tax.exampleTitleTpl': {},
  'settings.tax.inclusiveNote': {},
  'taxEdit.confirm.netTpl': {},
  'taxEdit.confirm.sameTotal': {},
  'taxEdit.confirm.newTotal': {},
  'taxEdit.confirm.sampleTitle': {},
  'taxEdit.pad.live': {},
  'printerCard.emptyDesc': {},
  'printerCard.emptyDescAndroid': {},
  'printerCard.compactDesc': {},
  'settings.cdisplay.sec.card': {},
  'settings.cdisplay.columns.desc': {},
  'settings.cdisplay.previewLabel': {},
  'customerSearch.orderTitle': {},
  'phone.itemEditor.price.cost': {},
  'phone.itemEditor.price.profitLabel': {},
  'lineNote.placeholder': {},
  'lineNote.hint': {},
  'openItem.title': {},
  'openItem.tile': {},
  'openItem.namePlaceholder': {},
  'till.search': {},
  'till.notFoundTpl': {},
  'till.emptyMenu': {},
  'order.empty': {},
  'order.clear': {},
  'order.cleared': {},
  'order.show': {},
  'weighKind.sizesTitle': {},
  'weighKind.sizePricesOpen': {},
};

/** The key to translate: a shop sells goods and a service treatments, where a restaurant has its menu. */
export function shopKey(vertical: Vertical | null | undefined, key: string): string {
  const variants = Object.hasOwn(SHOP_WORDING, key) ? SHOP_WORDING[key] : undefined;
  const known = asVertical(vertical);
  if (!variants || !known) return key;
  const retail = `${key}Retail`;
  return matchVertical(known, { fnb: key, retail, service: variants.jasa ? `${key}Jasa` : retail });
}
