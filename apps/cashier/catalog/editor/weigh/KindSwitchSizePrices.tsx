import { useSizeLabel } from '../../useSizeLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { PriceField } from '../price/PriceField';
import { useOpenItem } from '../useDraft';

/** The price of a large piece isn't that of a kilogram: each size gets one anew, and so does that of a copy. */
export function KindSwitchSizePrices() {
  const sizeLabel = useSizeLabel();
  const { item, copyOf, draft } = useOpenItem();
  const { sizePrices } = draft;
  return sizesOf(item ?? copyOf).map((size, at) => (
    <PriceField
      key={size.id}
      item={{ kind: draft.kind, weight_unit_label: draft.weightUnitLabel }}
      size={sizeLabel(size, at)}
      value={sizePrices[size.id] ?? ''}
      onChange={(digits) => changeDraft({ sizePrices: { ...sizePrices, [size.id]: digits } })}
    />
  ));
}
