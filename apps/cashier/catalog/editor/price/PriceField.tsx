import type { CatalogItem } from '@meradin/wire/catalog/items';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile, type PadAmountTileProps } from '../../../kit/pad/PadAmountTile';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useEditorText } from '../useEditorText';
import { weighPriceCheckLine } from '../weigh/weighPriceCheckLine';

type TileProps = Omit<PadAmountTileProps, 'title' | 'mode' | 'liveLine'>;

/** Asks for a price by what the item is sold by, and shows what a usual amount of it comes to. */
export function PriceField(
  props: TileProps & {
    item: Partial<Pick<CatalogItem, 'kind' | 'weight_unit_label'>>;
    /** What it is called where it isn't the usual price, as long as the item is sold by the piece. */
    label?: string;
    /** Of which size, where there are several. */
    size?: string | undefined;
    hint?: string | undefined;
  },
) {
  const t = useEditorText();
  const { item, label = t('catalogItemEditor.field.priceSell'), size, hint, ...tile } = props;
  const unit = weighedUnitOf(item);
  const name = unit ? t('weighKind.priceTpl', { unit }) : label;
  const title = size ? `${name} · ${size}` : name;
  return (
    <FormPart label={title} hint={hint}>
      <PadAmountTile
        {...tile}
        title={title}
        liveLine={(digits) => weighPriceCheckLine(t, Number(digits), unit)}
      />
    </FormPart>
  );
}
