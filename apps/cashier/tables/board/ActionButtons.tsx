/*
 * Draws the two forms in which an action can be offered, a filled tile and a plain list row.
 * Neither keeps state; what a press does is up to the caller.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { TableAction } from '../actions/actions';

/** Two of them fill a row. */
export function ActionTile({ action, onPress }: { action: TableAction; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { icon: Icon, labelKey } = action;
  return (
    <Press label={t(labelKey)} onPress={onPress} style={[styles.tile, { backgroundColor: theme.chip }]}>
      <Icon size={18} color={theme.textSub} />
      <Text numberOfLines={2} style={styles.tileText}>
        {t(labelKey)}
      </Text>
    </Press>
  );
}

/**
 * Takes a finished label and not a TableAction, so that entries without one, such as the order
 * switch in BoardMenu, can stand in the same list.
 */
export function ActionRow(props: {
  icon: IconComponent;
  label: string;
  /**
   * Leaves out the rule above the row. Without it the rule is drawn, so the caller has to mark the
   * top row.
   */
  isFirst?: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { icon: Icon, label, isFirst } = props;
  return (
    <Press
      label={label}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        styles.row,
        !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule },
        props.disabled && styles.off,
      ]}
    >
      <Icon size={18} color={theme.textSub} />
      <Text style={styles.rowText}>{label}</Text>
    </Press>
  );
}

/**
 * In a wrapping parent two tiles take 90% and grow into the rest, while a third would need 135%.
 */
const styles = StyleSheet.create({
  tile: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  tileText: { flexShrink: 1, fontSize: 15, lineHeight: 19, fontWeight: '600', textAlign: 'center' },
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 14 },
  rowText: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  off: { opacity: 0.45 },
});
