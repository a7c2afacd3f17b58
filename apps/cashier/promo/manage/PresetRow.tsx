import type { DiscountPreset } from '@meradin/wire/promo/discountPresets';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDiscountPresets } from '../../api/promo/discountPresets';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PresetSheet } from './PresetSheet';
import { presetValueLabel } from './presetValueLabel';

/** What cashiers give with one tap; a tap here changes it. */
export function PresetRow() {
  const t = useT();
  const theme = useThemeOnly();
  const presets = useDiscountPresets() ?? [];
  const [open, setOpen] = useState<DiscountPreset | 'new' | null>(null);
  const tile = [styles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }];
  return (
    <View style={styles.part}>
      <Text style={[styles.label, { color: theme.textSub }]}>{t('promoManage.presets')}</Text>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
        {presets.map((preset) => (
          <Press key={preset.id} onPress={() => setOpen(preset)} style={tile}>
            <Text numberOfLines={1} style={styles.name}>
              {preset.name}
            </Text>
            <Text style={styles.value}>{presetValueLabel(preset)}</Text>
          </Press>
        ))}
        <Press label={t('presetEditor.new')} testID="preset-new" onPress={() => setOpen('new')} style={tile}>
          <I.Plus size={18} color={theme.textSub} />
          {presets.length === 0 && <Text style={styles.name}>{t('presetEditor.new')}</Text>}
        </Press>
      </ScrollView>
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
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
