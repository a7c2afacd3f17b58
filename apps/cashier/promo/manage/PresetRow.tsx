import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { swapDiscountPresets, useDiscountPresets } from '../../api/promo/discountPresets';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useAttempt } from '../../session/signin/useAttempt';
import { NotHere } from './NotHere';
import { PresetSheet } from './PresetSheet';
import { presetValueLabel } from './presetValueLabel';

/** What cashiers give with one tap; a tap here changes it. */
export function PresetRow() {
  const t = useT();
  const theme = useThemeOnly();
  const known = useDiscountPresets();
  const presets = known ?? [];
  const { busy, error, attempt } = useAttempt();
  const [open, setOpen] = useState<DiscountPreset | 'new' | null>(null);
  const tile = [styles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }];
  return (
    <View style={styles.part}>
      <Text style={[styles.label, { color: theme.textSub }]}>{t('promoManage.presets')}</Text>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
        {presets.map((preset, at) => (
          <View key={preset.id} style={[tile, at > 0 && styles.movable]}>
            {at > 0 && (
              <Press
                label={t('presetEditor.earlierTpl', { name: preset.name })}
                disabled={busy}
                onPress={() => void attempt(() => swapDiscountPresets(presets[at - 1]!, preset))}
                style={styles.earlier}
              >
                <I.ArrowL size={18} color={theme.textMuted} />
              </Press>
            )}
            <Press onPress={() => setOpen(preset)} style={styles.open}>
              <Text numberOfLines={1} style={styles.name}>
                {preset.name}
              </Text>
              <Text style={styles.value}>{presetValueLabel(preset)}</Text>
            </Press>
          </View>
        ))}
        <Press label={t('presetEditor.new')} testID="preset-new" onPress={() => setOpen('new')} style={tile}>
          <I.Plus size={18} color={theme.textSub} />
          {presets.length === 0 && <Text style={styles.name}>{t('presetEditor.new')}</Text>}
        </Press>
        {known === null && <NotHere />}
      </ScrollView>
      {error !== null && (
        <Text role="alert" style={[styles.label, { color: theme.tonesRose.fg }]}>
          {translateApiError(error, t, 'presetEditor.failed')}
        </Text>
      )}
      {open && <PresetSheet preset={open === 'new' ? null : open} onClose={() => setOpen(null)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingBottom: 16 },
  label: { paddingHorizontal: 16, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  tiles: { gap: 8, paddingHorizontal: 16 },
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
  movable: { gap: 0, paddingLeft: 0 },
  earlier: { width: 40, height: 42, alignItems: 'center', justifyContent: 'center' },
  open: { flexShrink: 1, minHeight: 42, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
