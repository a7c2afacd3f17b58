import { useSizeLabel } from '../../useSizeLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { PriceField } from '../price/PriceField';
import { useOpenItem } from '../useDraft';

/** The price of a large piece isn't that of a kilogram: each size gets one anew. */
export function KindSwitchSizePrices() {
  const sizeLabel = useSizeLabel();
  const { item, draft } = useOpenItem();
  const { sizePrices } = draft;
  return sizesOf(item).map((size, at) => (
    <PriceField
      key={size.id}
      item={{ kind: draft.kind, weight_unit_label: draft.weightUnitLabel }}
      size={sizeLabel(size, at)}
      value={sizePrices[size.id] ?? ''}
      onChange={(digits) => changeDraft({ sizePrices: { ...sizePrices, [size.id]: digits } })}
    />
  ));
}
