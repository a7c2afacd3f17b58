import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Rupiah } from '../../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useSizeLabel } from '../../useSizeLabel';
import { localizedVariantName, selectableVariants } from '../../variantLabel';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { NewSizesSheet } from './NewSizesSheet';
import { sizeNote } from './sizeNote';
import { useArchivedSizes } from './useArchivedSizes';
import { useSizeEdit } from './useSizeEdit';
import { useSizeRemoval } from './useSizeRemoval';
import { useSizeStock } from './useSizeStock';
import { useSizesForm } from './useSizesForm';
import { VariantEditSheet } from './VariantEditSheet';

/** What an item is sold in, each with a price of its own. */
export function VariantsTab() {
  const { item } = useOpenItem();
  return item ? <SizeList item={item} /> : null;
}

function SizeList({ item }: { item: NonNullable<ReturnType<typeof useOpenItem>['item']> }) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const theme = useThemeOnly();
  const stock = useSizeStock(item.id);
  const archived = useArchivedSizes(item);
  const { busy, restore } = useSizeRemoval();
  const { open } = useSizeEdit();
  const live = selectableVariants(item.variants ?? []);
  // The only size of an item without sizes is the item itself.
  const sizes = live.length > 1 || live.some((size) => localizedVariantName(size.name_localized)) ? live : [];
  const labelOf = (size: (typeof live)[number], at: number) =>
    sizeLabel(size, at, t('variantPicker.defaultLabel'));
  const line = [styles.row, { borderColor: theme.rowRule }];
  return (
    <>
      {sizes.length === 0 && (
        <View style={styles.empty}>
          <View style={[styles.mark, { backgroundColor: theme.chip }]}>
            <I.Tag size={28} color={theme.textSub} />
          </View>
          <Text style={styles.emptyTitle}>{t('catalogItemEditor.variants.none')}</Text>
          <SubText style={styles.emptyHint}>{t('catalogItemEditor.variants.noneHint')}</SubText>
        </View>
      )}
      {sizes.map((size, at) => {
        const label = labelOf(size, at);
        const note = sizeNote(t, item, size, stock);
        return (
          <Press key={size.id} label={label} hint={note?.text} onPress={() => open(size)} style={line}>
            <View style={styles.texts}>
              <Text style={styles.name}>{label}</Text>
              {note && (
                <Text style={[styles.note, { color: note.isShort ? theme.tonesRose.fg : theme.textSub }]}>
                  {note.text}
                </Text>
              )}
            </View>
            <Rupiah amount={size.unit_price_minor} style={styles.price} />
            <I.Chevron size={18} color={theme.textMuted} />
          </Press>
        );
      })}
      {archived.map((size, at) => {
        const label = labelOf(size, at);
        return (
          <View key={size.id} style={line}>
            <View style={styles.texts}>
              <SubText style={styles.name}>{label}</SubText>
              <MutedText style={styles.note}>{t('catalogItemEditor.variants.archived')}</MutedText>
            </View>
            <GhostButton
              disabled={busy}
              accessibilityLabel={t('catalogItemEditor.variants.restoreTpl', { name: label })}
              onPress={() => void restore(size.id)}
            >
              {t('catalogItemEditor.variants.restore')}
            </GhostButton>
          </View>
        );
      })}
      <NewSizesSheet item={item} />
      <VariantEditSheet item={item} />
    </>
  );
}

/** Below the list, as long as nothing else of the item waits to be saved. */
export function SizesFoot() {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { form, open } = useSizesForm();
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule }]}>
      <PrimaryCta
        icon={I.Plus}
        label={t(form ? 'catalogItemEditor.variants.goOn' : 'catalogItemEditor.variants.add')}
        onPress={open}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 68, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, gap: 2, paddingVertical: 10 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 48, paddingHorizontal: 24 },
  mark: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  emptyTitle: { marginTop: 8, fontSize: 17, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  emptyHint: { maxWidth: 320, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
});
