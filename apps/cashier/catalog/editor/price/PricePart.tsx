/*
 * Chooses how the selling price is shown in the editor: one editable field, a read-only list of
 * size prices, or the size prices of KindSwitchSizePrices. The choice hangs on whether the open
 * item, or the one it is copied from, has sizes. The single field reads from the draft and writes
 * back to it through changeDraft, and an entry that doesn't give a number is stored as 0. The list
 * reads the stored item instead, so it doesn't follow the draft.
 */
import { formatWeighedRate } from '@meradin/domain/money/weighedRate';
import { StyleSheet, View } from 'react-native';
import { FormPart } from '../../../kit/form/FormPart';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useCan } from '../../../session/permissions/useCan';
import { useEverywhere } from '../../../shell/useEverywhere';
import { useSizeLabel } from '../../useSizeLabel';
import { changeDraft } from '../editorStore';
import { sizesOf } from '../itemDraft';
import { useOpenItem, useShownName } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { KindSwitchSizePrices } from '../weigh/KindSwitchSizePrices';
import { isSoldAnew } from '../weigh/sellUnit';
import { PriceField } from './PriceField';

/** What a guest pays for one. */
export function PricePart() {
  const t = useEditorText();
  const name = useShownName();
  const editing = useOpenItem();
  const { draft, item, copyOf } = editing;
  // Whoever makes an item gives it a price; changing one takes more.
  const mayReprice = useCan('menu.item.price_edit');
  // A new or copied item has no `item` yet, so its price stays open even to someone without the
  // permission. The lock also swaps the hint for the reason why the field is disabled.
  const isLocked = item !== undefined && !mayReprice;
  const everywhere = useEverywhere();
  // While a copy is being made, the sizes are still on the source and not on `item`, so they are
  // looked up there. Without this check a copy of an item with sizes would get the single price
  // field.
  if (!item && sizesOf(copyOf).length > 0) return <KindSwitchSizePrices />;
  // Sizes on the stored item rule out the single field in either case; isSoldAnew only decides
  // whether their prices are asked for again or just listed.
  if (sizesOf(item).length > 0) return isSoldAnew(editing) ? <KindSwitchSizePrices /> : <SizePrices />;
  return (
    <PriceField
      item={{ kind: draft.kind, weight_unit_label: draft.weightUnitLabel }}
      hint={isLocked ? t('catalogItemEditor.field.priceLocked') : everywhere()}
      subtitle={name}
      value={String(draft.priceMinor || '')}
      onChange={(digits) => changeDraft({ priceMinor: Number(digits) || 0 })}
      fontSize={20}
      style={styles.price}
      disabled={isLocked}
      openSignal={editing.priceAsked ?? 0}
      testID="item-price"
    />
  );
}

/** An item with sizes costs what its sizes cost. */
function SizePrices() {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const theme = useThemeOnly();
  const { item } = useOpenItem();
  const everywhere = useEverywhere();
  return (
    <FormPart label={t('catalogItemEditor.field.sizePrices')} hint={everywhere()}>
      <View style={[styles.sizes, { backgroundColor: theme.chip }]}>
        {sizesOf(item).map((size, index) => (
          <View key={size.id} style={styles.size}>
            <Text style={styles.sizeName}>{sizeLabel(size, index)}</Text>
            <Text style={styles.sizePrice}>
              {formatWeighedRate(size.unit_price_minor, weighedUnitOf(item))}
            </Text>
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
