/*
 * Shows the discount presets as tiles in a row, with a button for a new one. Which sheet is open
 * is state of this row: a tap on a tile or on the button sets it, and PresetSheet clears it
 * through onClose. From the second tile on, an arrow swaps a preset with the one before it. That
 * write runs through useAttempt, whose problem appears as the row's note. The order itself comes
 * from useDiscountPresets and isn't changed here.
 */
import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { swapDiscountPresets, useDiscountPresets } from '../../api/promo/discountPresets';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NotHere } from './NotHere';
import { PresetSheet } from './PresetSheet';
import { presetValueLabel } from './presetValueLabel';
import { TileRow, tileStyles } from './TileRow';

/** What cashiers give with one tap; a tap here changes it. */
export function PresetRow() {
  const t = useT();
  const theme = useThemeOnly();
  // Null is not the same as an empty list: only null brings up NotHere.
  const known = useDiscountPresets();
  const presets = known ?? [];
  // One attempt serves the whole row: while a swap is on its way every arrow is disabled, since a
  // second swap would start from an order that is about to change.
  const { busy, problem, attempt } = useAttempt({ failedKey: 'presetEditor.failed' });
  // 'new' opens the sheet without a preset; null keeps it closed.
  const [open, setOpen] = useState<DiscountPreset | 'new' | null>(null);
  const tile = [tileStyles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }];
  return (
    <>
      <TileRow
        titleKey="promoManage.presets"
        addKey="presetEditor.new"
        addTestID="preset-new"
        isEmpty={presets.length === 0}
        onAdd={() => setOpen('new')}
        note={<ProblemText style={styles.failure}>{problem}</ProblemText>}
      >
        {presets.map((preset, at) => (
          <View key={preset.id} style={[tile, at > 0 && styles.movable]}>
            {at > 0 && (
              <Press
                label={t('presetEditor.earlierTpl', { name: preset.name })}
                disabled={busy}
                onPress={() => void attempt(() => swapDiscountPresets(presets[at - 1]!, preset))}
                // A button of its own: beside the name, an arrow alone reads like a part of it.
                style={[styles.earlier, { borderColor: theme.rowRule }]}
              >
                <I.ChevronL size={18} color={theme.textMuted} />
              </Press>
            )}
            <Press onPress={() => setOpen(preset)} style={styles.open}>
              <Text numberOfLines={1} style={tileStyles.name}>
                {preset.name}
              </Text>
              <Text style={tileStyles.value}>{presetValueLabel(preset)}</Text>
            </Press>
          </View>
        ))}
        {known === null && <NotHere />}
      </TileRow>
      {open && <PresetSheet preset={open === 'new' ? null : open} onClose={() => setOpen(null)} />}
    </>
  );
}

/**
 * movable comes after tile in the style list and takes away the left padding, as the arrow with
 * its width of 40 stands there.
 */
const styles = StyleSheet.create({
  failure: { paddingHorizontal: 16, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  movable: { gap: 0, paddingLeft: 0 },
  earlier: {
    width: 40,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    marginRight: 10,
    borderRightWidth: 1,
  },
  open: { flexShrink: 1, minHeight: 42, flexDirection: 'row', alignItems: 'center', gap: 10 },
});
