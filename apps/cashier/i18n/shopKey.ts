import { asVertical, matchVertical, type Vertical } from '@meradin/domain/outlet/vertical';

interface Wording {
  /** `false`: a service speaks like a restaurant here. */
  jasa?: boolean;
  /** What only shops ever say needs no second text for them. */
  retail?: false;
}

/** Keys whose text has a variant for shops (`…Retail`); `jasa` adds one for services (`…Jasa`). */
export const SHOP_WORDING: Record<string, Wording> = {
  'orderType.retail': { jasa: true, retail: false },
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
  'setup.menu': { jasa: true },
  'setup.team.title': { jasa: true, retail: false },
  'setup.team.name': { jasa: true, retail: false },
  'setupReceipt.itemsTpl': { jasa: true },
  'starterMenu.open': { jasa: true },
  'starterMenu.title': { jasa: true },
  'starterMenu.hint': { jasa: true },
  'starterMenu.submitTpl': { jasa: true },
  'starterMenu.none': { jasa: true },
  'starterMenu.addedTpl': { jasa: true },
  'itemRemoval.toastTpl': { jasa: true },
  'menuManager.create': { jasa: true },
  'menuManager.col.item': { jasa: true },
  'menuManager.empty.title': { jasa: true },
  'menuManager.empty.hint': { jasa: true },
  'menuManager.empty.filterHint': { jasa: true },
  'menuManager.row.kind.menu_item': {},
  'menuManager.row.kind.good': {},
  'settings.stock.auto.countTpl': {},
  'settings.stock.auto.open': {},
  'settings.stock.toggle.alert.desc': {},
  'settings.stock.toggle.hide': {},
  'settings.stock.toggle.hide.desc': {},
  'phone.settings.notif.hideSoldOut.sub': {},
  'settings.tax.exampleTitleTpl': {},
  'settings.tax.samplePrice': { jasa: true },
  'settings.tax.samplePays': {},
  'guest.panel': { jasa: true },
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
  'lineNote.placeholder': { jasa: true },
  'lineNote.hint': {},
  'openItem.title': {},
  'openItem.tile': {},
  'openItem.namePlaceholder': { jasa: true },
  'till.search': { jasa: true },
  'till.notFoundTpl': { jasa: true },
  'till.emptyMenu': { jasa: true },
  'order.empty': { jasa: true },
  'order.clear': { jasa: true },
  'order.cleared': { jasa: true },
  'order.show': { jasa: true },
  'parkedOrders.title': { jasa: false },
  'parkedOrders.countTpl': { jasa: false },
  'parkedOrders.discardTpl': { jasa: false },
  'parkedOrders.empty': { jasa: false },
  'parkedOrders.emptyHint': { jasa: true },
  'toast.orderRestored': { jasa: false },
  'toast.heldOrderDiscarded': { jasa: false },
  'discountSheet.shareTpl': { jasa: false },
  'promo.why': { jasa: true },
  'order.itemCountTpl': { jasa: true },
  'catalogItemEditor.field.namePlaceholder': { jasa: true },
  'weighKind.piece': {},
  'weighKind.sizesTitle': {},
  'weighKind.sizePricesOpen': {},
};

/** The key to translate: a shop sells goods and a service treatments, where a restaurant has its menu. */
export function shopKey(vertical: Vertical | null | undefined, key: string): string {
  const variants = Object.hasOwn(SHOP_WORDING, key) ? SHOP_WORDING[key] : undefined;
  const known = asVertical(vertical);
  if (!variants || !known) return key;
  const retail = variants.retail === false ? key : `${key}Retail`;
  return matchVertical(known, {
    fnb: key,
    retail,
    service: variants.jasa ? `${key}Jasa` : variants.jasa === false ? key : retail,
  });
}
