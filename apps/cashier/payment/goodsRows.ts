import type { ReceiptGoods } from '@meradin/wire/payment/receipts';
import type { Translate } from '../i18n/translate';

/** What a receipt says of goods that were left here or ordered: by what they are found, and who has fetched them. */
export function goodsRows(goods: ReceiptGoods | undefined, t: Translate): string[] {
  if (!goods) return [];
  const { nota_number, ref_label, ref_field, ref_field_label, item_desc, picked_up_by } = goods;
  const isNamed = ref_field === 'plate' || ref_field === 'serial';
  const refName = isNamed ? t(`slip.goods.${ref_field}`) : (ref_field_label?.trim() ?? '');
  const rows = [
    [t('slip.goods.nota'), nota_number],
    [refName, ref_label],
    [t(ref_field === 'plate' ? 'slip.goods.vehicle' : 'slip.goods.thing'), item_desc],
    [t('slip.goods.by'), picked_up_by],
  ];
  return rows.flatMap(([label, value]) =>
    value?.trim() ? [label, value.trim()].filter(Boolean).join(' ') : [],
  );
}
