/*
 * Leads through the numbered parts of a package: the serial sheet is opened for the first part but
 * gets the whole list, and when it is done it stores the numbers and calls back with the rest.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { changeDraft } from '../../cart/cart';
import { changeOrder } from '../../cart/changeOrder';
import { currentLocale } from '../../i18n/translate';
import { type NumberedPart, openSheet } from '../sheets';

/** Asks for the numbers of the pieces in a package, one after the other. */
export function askNumbers(parts: readonly NumberedPart[]): void {
  const [next] = parts;
  // An empty list ends the round.
  if (!next) return;
  const { item, sizeId } = next;
  openSheet({
    kind: 'serial',
    item,
    sizeId,
    name: pickName(item, currentLocale()),
    parts,
  });
}

/**
 * Replaces the numbers the line had; it doesn't add to them.
 */
export const numberPart = (lineId: string, serials: readonly string[]): void =>
  changeOrder((cart) => changeDraft(cart, lineId, (line) => ({ ...line, serialNos: [...serials] })));
