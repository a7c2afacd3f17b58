import { StyleSheet, View } from 'react-native';
import { FormPart } from '../../../kit/form/FormPart';
import { fmtIDR } from '../../../kit/format/money';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useCan } from '../../../session/permissions/useCan';
import { useSizeLabel } from '../../useSizeLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useOpenItem, useShownName } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { KindSwitchSizePrices } from '../weigh/KindSwitchSizePrices';
import { isSoldAnew } from '../weigh/sellUnit';
import { weighPriceCheckLine } from '../weigh/weighPriceCheckLine';

/** What a guest pays for one. */
export function PricePart() {
  const t = useEditorText();
  const name = useShownName();
  const editing = useOpenItem();
  const { draft, item } = editing;
  // Whoever makes an item gives it a price; changing one takes more.
  const mayReprice = useCan('menu.item.price_edit');
  const isLocked = item !== undefined && !mayReprice;
  if (sizesOf(item).length > 0) return isSoldAnew(editing) ? <KindSwitchSizePrices /> : <SizePrices />;
  const unit = weighedUnitOf({ kind: draft.kind, weight_unit_label: draft.weightUnitLabel });
  const title = unit ? t('weighKind.priceTpl', { unit }) : t('catalogItemEditor.field.priceSell');
  return (
    <FormPart label={title} hint={isLocked ? t('catalogItemEditor.field.priceLocked') : undefined}>
      <PadAmountTile
        title={title}
        subtitle={name}
        value={String(draft.priceMinor || '')}
        onChange={(digits) => changeDraft({ priceMinor: Number(digits) || 0 })}
        liveLine={(digits) => weighPriceCheckLine(t, Number(digits), unit)}
        fontSize={20}
        style={styles.price}
        disabled={isLocked}
        openSignal={editing.priceAsked ?? 0}
        testID="item-price"
      />
    </FormPart>
  );
}

/** An item with sizes costs what its sizes cost. */
function SizePrices() {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const theme = useThemeOnly();
  const { item } = useOpenItem();
  return (
    <FormPart label={t('catalogItemEditor.field.sizePrices')}>
      <View style={[styles.sizes, { backgroundColor: theme.chip }]}>
        {sizesOf(item).map((size, index) => (
          <View key={size.id} style={styles.size}>
            <Text style={styles.sizeName}>{sizeLabel(size, index)}</Text>
            <Text style={styles.sizePrice}>{fmtIDR(size.unit_price_minor)}</Text>
          </View>
        ))}
      </View>
    </FormPart>
  );
}

const styles = StyleSheet.create({
  price: { minHeight: 56 },
  sizes: { paddingVertical: 6, paddingHorizontal: 14, borderRadius: 14 },
  size: { flexDirection: 'row', gap: 12, paddingVertical: 6 },
  sizeName: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  sizePrice: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
