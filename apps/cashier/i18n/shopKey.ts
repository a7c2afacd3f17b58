/*
 * Turns the key of a text into the one that suits the kind of outlet. `shopKey` looks the key up
 * in `SHOP_WORDING` and appends an ending for shops or services; a key not listed, or an outlet
 * whose vertical isn't known, gets the key back unchanged. The result is still a key that has to
 * be translated, so each variant the table promises must stand in the dictionaries.
 */
import { asVertical, matchVertical, type Vertical } from '@meradin/domain/outlet/vertical';

/**
 * `jasa` has three states: `true` gives services a text of their own, `false` gives them the
 * restaurant's, and leaving it out gives them the shop's. An empty entry therefore means one
 * variant shared by shops and services.
 */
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
  'catalogItemEditor.created.another': { jasa: true },
  'catalogItemEditor.titleEdit': { jasa: true },
  'recipe.tab': { jasa: true, retail: false },
  'recipe.created': { jasa: true, retail: false },
  'catalogItemEditor.errors.saveFailed': { jasa: true },
  'catalogItemEditor.variants.noneHint': { jasa: true },
  'catalogItemEditor.field.descriptionPlaceholder': { jasa: true },
  'tempOut.row.availableHintRow': { jasa: true },
  'itemRemoval.restoredTpl': { jasa: true },
  'setup.menu.title': { jasa: true },
  'setup.team.title': { jasa: true, retail: false },
  'setup.team.name': { jasa: true, retail: false },
  'setupReceipt.itemsTpl': { jasa: true },
  'starterMenu.open': { jasa: true },
  'starterMenu.title': { jasa: true },
  'starterMenu.hint': { jasa: true },
  'starterMenu.submitTpl': { jasa: true },
  'starterMenu.none': { jasa: true },
  'starterMenu.addedTpl': { jasa: true },
  'starterMenu.tax': { jasa: true },
  'itemRemoval.toastTpl': { jasa: true },
  'menuManager.create': { jasa: true },
  'menuManager.col.item': { jasa: true },
  'menuManager.empty.title': { jasa: true },
  'menuManager.empty.hint': { jasa: true },
  'menuManager.empty.filterHint': { jasa: true },
  'settings.tax.samplePrice': { jasa: true },
  'settings.tax.samplePays': {},
  'guest.panel': { jasa: true },
  'settings.sub.guest': {},
  'menuPop.book.title': {},
  'menuPop.book.sub': {},
  'guest.book.desc': {},
  'guest.book.switch': {},
  'guest.book.tryNow': {},
  'guest.coach.book': {},
  'phone.menuBook.button': {},
  'userMenu.showMenu': {},
  'shell.menuChip': {},
  'guest.photosTpl': {},
  'guest.photosDesc': {},
  'guest.reason.offline': {},
  'taxEdit.confirm.sameTotal': { jasa: true },
  'taxEdit.confirm.newTotal': { jasa: true },
  'taxEdit.confirm.sampleTitle': {},
  'taxEdit.pad.live': {},
  'printerCard.emptyDesc': {},
  'phone.itemEditor.price.cost': {},
  'phone.itemEditor.price.profitLabel': {},
  'lineNote.placeholder': { jasa: true },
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
  'catalogItemEditor.field.subtitlePlaceholder': { jasa: true },
  'tx.row.guestTpl': {},
  'channelPrice.of.dine_in': {},
  'weighKind.piece': {},
};

/** The key to translate: a shop sells goods and a service treatments, where a restaurant has its menu. */
export function shopKey(vertical: Vertical | null | undefined, key: string): string {
  // Looks at own entries only, since a plain object also answers to inherited names such as
  // `constructor`.
  const variants = Object.hasOwn(SHOP_WORDING, key) ? SHOP_WORDING[key] : undefined;
  // Settles a missing vertical before `matchVertical`, which is only given a known one.
  const known = asVertical(vertical);
  if (!variants || !known) return key;
  // Services without a `jasa` setting take this value too, so it's worked out before the match.
  const retail = variants.retail === false ? key : `${key}Retail`;
  // For a service, `till.search` becomes `till.searchJasa`, `parkedOrders.title` stays as it is
  // because `jasa` is `false`, and `openItem.title` becomes `openItem.titleRetail`. For a
  // restaurant all three stay unchanged.
  return matchVertical(known, {
    fnb: key,
    retail,
    service: variants.jasa ? `${key}Jasa` : variants.jasa === false ? key : retail,
  });
}
