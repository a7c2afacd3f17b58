import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { CapMode } from '@meradin/domain/access/permissions';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useSettingMark } from '../../kit/settings/settingMark';
import { MutedText, Text } from '../../kit/text/Text';
import { CONTROL } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CAP_HINTS } from './surfaced';

const MARKS = { allow: I.Check, self_pin: I.Keypad, approval: I.Keypad, deny: I.Ban };

/** One thing that a role may do, or not. */
export const ModeRow = memo(function ModeRow(props: {
  capability: CapabilityKey;
  label: string;
  /** Null while the business has to decide it first. */
  mode: CapMode | null;
  last: boolean;
  /** Missing where nothing can be changed. */
  onPress?: (target: { capability: CapabilityKey; label: string }) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { capability, label, mode, onPress } = props;
  const { row, isMarked } = useSettingMark(label);
  const value = mode ? t(`perm.mode.${mode}`) : t('perm.unconfigured');
  const Mark = mode && MARKS[mode];
  const ink = mode === 'allow' ? theme.text : mode ? theme.textMuted : theme.tonesGold.fg;
  return (
    <Press
      label={`${label}: ${value}`}
      disabled={!onPress}
      onPress={() => onPress?.({ capability, label })}
      testID={`perm-${capability}`}
      style={[
        styles.row,
        !props.last && styles.rule,
        { borderColor: theme.rowRule },
        isMarked && { backgroundColor: theme.active },
      ]}
    >
      <View ref={row} style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        {CAP_HINTS.includes(capability) && (
          <MutedText style={styles.hint}>{t(`perm.capHint.${capability}`)}</MutedText>
        )}
      </View>
      <View style={styles.value}>
        {Mark && <Mark size={16} color={ink} strokeWidth={2} />}
        <Text style={[styles.mode, { color: ink }]}>{value}</Text>
      </View>
      {onPress && <I.Chevron size={18} color={theme.textMuted} />}
    </Press>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: CONTROL.lg,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
  },
  rule: { borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
  value: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '44%' },
  mode: { flexShrink: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
