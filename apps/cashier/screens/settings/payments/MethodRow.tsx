/*
 * Draws one payment method as a line with two separate controls: a pressable name that opens or
 * closes the details, and a switch that turns the method on or off. It holds no state. Whether it
 * is open, enabled or editable comes in through the props, and both actions go back to the parent
 * as callbacks, so the row changes only once the parent passes new props.
 */
import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { ToggleSwitch } from '../../../kit/settings/ToggleSwitch';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** Those that bear nearly the same name. */
const EXPLAINED = ['qris_dynamic', 'qris', 'qris_static'];

/** One way of paying: whether the till takes it, and the way to its details. */
export function MethodRow(props: {
  row: PaymentMethodConfig;
  name: string;
  open: boolean;
  /**
   * When false, the name and the switch are both disabled and the chevron goes, so nothing hints
   * that the row opens.
   */
  canEdit: boolean;
  /**
   * Leaves out the rule under the row. An open row has none either, whatever this says, so that no
   * line cuts it off from the details drawn below.
   */
  last: boolean;
  onToggle: (enabled: boolean) => void;
  onOpen: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { name, row, open } = props;
  const Chevron = open ? I.ChevronU : I.ChevronD;
  return (
    <View style={[styles.row, !props.last && !open && styles.rule, { borderColor: theme.rowRule }]}>
      <Press
        label={t('payMethods.row.editA11y', { name })}
        expanded={open}
        disabled={!props.canEdit}
        onPress={props.onOpen}
        style={styles.name}
      >
        <View style={styles.texts}>
          <Text style={[styles.label, !row.enabled && { color: theme.textMuted }]}>{name}</Text>
          {EXPLAINED.includes(row.method) && (
            <SubText style={styles.hint}>{t(`payMethods.hint.${row.method}`)}</SubText>
          )}
        </View>
        {props.canEdit && <Chevron size={18} color={theme.textMuted} />}
      </Press>
      <ToggleSwitch
        value={row.enabled}
        disabled={!props.canEdit}
        onChange={props.onToggle}
        accessibilityLabel={name}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56 },
  rule: { borderBottomWidth: 1 },
  name: { flex: 1, minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flexShrink: 1, paddingVertical: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});
