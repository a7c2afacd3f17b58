/*
 * Draws a titled row of tiles that scrolls sideways, with the tile that adds a new one in front
 * and an optional note below. The caller passes its own tiles as children and can style them with
 * the exported `tileStyles`, so that they match the first.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What the business gives beside its offers, in one row. New ones begin at its head, which no row is too long for. */
export function TileRow(props: {
  /**
   * This and `addKey` are translation keys, not texts; the row translates them itself.
   */
  titleKey: string;
  addKey: string;
  addTestID: string;
  onAdd: () => void;
  /** Alone, the way to a new one says what it makes. */
  isEmpty: boolean;
  /** Below the row. */
  note?: ReactNode;
  /**
   * These scroll together with the add tile and come after it.
   */
  children: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // The add tile carries its label even when only the plus is drawn, so it can still be found by
  // name.
  return (
    <View style={styles.part}>
      <SubText style={styles.label}>{t(props.titleKey)}</SubText>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.tiles}
      >
        <Press
          label={t(props.addKey)}
          testID={props.addTestID}
          onPress={props.onAdd}
          style={[tileStyles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }]}
        >
          <I.Plus size={18} color={theme.textSub} />
          {props.isEmpty && <Text style={tileStyles.name}>{t(props.addKey)}</Text>}
        </Press>
        {props.children}
      </ScrollView>
      {props.note}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingBottom: 16 },
  label: { paddingHorizontal: 16, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  tiles: { gap: 8, paddingHorizontal: 16 },
});

/**
 * A long name shrinks within the 260 a tile may take, and figures of equal width keep the values
 * even.
 */
export const tileStyles = StyleSheet.create({
  tile: {
    minHeight: 44,
    maxWidth: 260,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 14,
  },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
