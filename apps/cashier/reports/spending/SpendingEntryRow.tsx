/*
 * Draws one entry of the spending list as a pressable card: an icon for where the money came from,
 * a title with its label, a line about it, and the amount. The wording comes from the texts passed
 * in, while the entry itself decides colour and strike-through. The row holds no state. A press
 * hands the entry's key to the parent, which answers through isOpen.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PengeluaranEntry } from '../../api/shift/spending';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { keyOf } from './spendingRows';
import type { SpendingTexts } from './useSpendingTexts';

/**
 * Keyed by an entry's money_source. A source without an icon here would leave the row with an
 * undefined component, and React throws on that.
 */
export const SOURCE_ICONS = {
  drawer: I.Cash,
  cash_outside: I.Wallet,
  bank: I.Building,
  owner: I.User,
  advance: I.Users,
};

/**
 * With memo, a new render of the list skips rows whose props are the same. That works as long as
 * texts and onOpen keep their identity, which is why onOpen takes the key instead of being a new
 * closure for each row.
 */
export const SpendingEntryRow = memo(function SpendingEntryRow(props: {
  entry: PengeluaranEntry;
  texts: SpendingTexts;
  /** No heading says which day it was. */
  withDay: boolean;
  isOpen: boolean;
  onOpen: (key: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { entry, texts, isOpen } = props;
  const label = texts.labelOf(entry);
  const SourceIcon = SOURCE_ICONS[entry.money_source];
  // A negative amount is money coming back. Its green wins over the muted ink, even on an entry
  // that doesn't count.
  const takesBack = entry.amount_minor < 0;
  // An entry that doesn't count is left out of the sums too, so it is struck through but stays
  // listed.
  const struck = entry.counts ? null : styles.struck;
  const ink = entry.counts ? theme.text : theme.textMuted;
  // An empty note falls through to the label, and an empty label to the fixed text. A label that
  // has become the title isn't shown a second time beside it.
  const title = entry.note || label || t('pg.kat.noNote');
  return (
    <Press
      testID="spending-row"
      selected={isOpen}
      onPress={() => props.onOpen(keyOf(entry))}
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: isOpen ? theme.text : theme.surface },
        !isOpen && { boxShadow: theme.liftShadow },
      ]}
    >
      <View style={[styles.source, { backgroundColor: theme.chip }]}>
        <SourceIcon size={18} color={theme.textSub} />
      </View>
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={1} style={[styles.title, struck, { color: ink }]}>
            {title}
          </Text>
          {label !== '' && label !== title && (
            <SubText numberOfLines={1} style={styles.label}>
              {label}
            </SubText>
          )}
          {entry.has_receipt_photo && <I.Camera size={14} color={theme.textMuted} />}
        </View>
        <MutedText numberOfLines={1} style={styles.about}>
          {texts.aboutOf(entry, props.withDay)}
        </MutedText>
      </View>
      <Rupiah
        amount={entry.amount_minor}
        style={[styles.amount, struck, { color: takesBack ? theme.tonesGreen.fg : ink }]}
      />
    </Press>
  );
});

/**
 * A row's height of 64 and its margin of 8 make the 72 of ENTRY_HEIGHT in spendingRows, from which
 * the offsets are added up. Change them together.
 */
const styles = StyleSheet.create({
  row: {
    height: 64,
    marginBottom: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 2,
  },
  source: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: 10 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  struck: { textDecorationLine: 'line-through', fontWeight: '500' },
  label: { flexShrink: 2, fontSize: 14, lineHeight: 19 },
  about: { fontSize: 12.5, lineHeight: 16 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
