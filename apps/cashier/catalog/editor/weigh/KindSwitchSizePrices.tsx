import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useSizeLabel } from '../../useSizeLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { weighPriceCheckLine } from './weighPriceCheckLine';

/** The price of a large piece isn't that of a kilogram: each size gets one anew. */
export function KindSwitchSizePrices() {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const { item, draft } = useOpenItem();
  const { sizePrices } = draft;
  const unit = weighedUnitOf({ kind: draft.kind, weight_unit_label: draft.weightUnitLabel });
  const title = unit ? t('weighKind.priceTpl', { unit }) : t('catalogItemEditor.field.priceSell');
  return sizesOf(item).map((size, at) => {
    const label = `${title} · ${sizeLabel(size, at)}`;
    return (
      <FormPart key={size.id} label={label}>
        <PadAmountTile
          title={label}
          value={sizePrices[size.id] ?? ''}
          onChange={(digits) => changeDraft({ sizePrices: { ...sizePrices, [size.id]: digits } })}
          liveLine={(digits) => weighPriceCheckLine(t, Number(digits), unit)}
        />
      </FormPart>
    );
  });
}
