/*
 * Puts the state of a row into a few translated words, or '' when there is nothing to say. The
 * closed cells of the table show them.
 */
import type { Translate } from '../../i18n/translate';
import type { BulkRowState } from './bulkRows';

/**
 * Server codes and the text each one gets; two of them share one.
 */
const REFUSALS: Readonly<Record<string, string>> = {
  barcode_conflict: 'barcodeConflict',
  barcode_duplicate_in_file: 'barcodeConflict',
  barcode_too_long: 'barcodeTooLong',
  category_not_found: 'categoryNotFound',
  cost_edit_forbidden: 'costEditForbidden',
  price_too_large: 'priceTooLarge',
};

/** What is wrong with a row, in a few words. */
export function rowTrouble(t: Translate, state: BulkRowState): string {
  switch (state.kind) {
    case 'empty':
    case 'ready':
      return '';
    case 'dupName':
    case 'dupBarcode':
      return t(`phone.bulkAdd.row.${state.kind}Tpl`, { line: state.line });
    case 'barcodeUsed':
      return t('phone.bulkAdd.row.barcodeUsedTpl', { name: state.by });
    case 'refused':
      // A code without an entry gets the general text.
      return t(`phone.bulkAdd.row.refused.${REFUSALS[state.code] ?? 'other'}`);
    // What remains, such as noPrice or pending, needs no values and uses its kind as the key.
    default:
      return t(`phone.bulkAdd.row.${state.kind}`);
  }
}
