/*
 * Draws a payment method as a row that opens into an editor for its name, the rail its money goes
 * through and its deletion. Only the open state and the name being typed live here; the rest is
 * read from the method in the props. Each edit goes out through onChange as a change of a single
 * field, and the row shows it once the parent passes the changed method back.
 */
import { OWN_RAILS } from '@meradin/domain/money/waysToPay';
import type { CustomPaymentMethod, CustomPaymentMethodChange } from '@meradin/wire/payment/paymentMethods';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { Field } from '../../../kit/settings/Field';
import { Segmented } from '../../../kit/settings/Segmented';
import { ToggleSwitch } from '../../../kit/settings/ToggleSwitch';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** A way of paying that the outlet named itself; opened, it can be renamed and deleted. */
export function OwnMethodRow(props: {
  method: CustomPaymentMethod;
  /**
   * Disables the name and the switch and hides the editor, even one already open. The open state
   * itself is kept, so the editor is back when the lock ends.
   */
  locked: boolean;
  onChange: (change: CustomPaymentMethodChange) => void;
  onDelete: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { method, locked, onChange } = props;
  const [open, setOpen] = useState(false);
  // A draft, apart from the saved name: a name that changes in the props doesn't reach it until
  // the row is pressed or a rename is dropped.
  const [name, setName] = useState(method.name);
  const Chevron = open ? I.ChevronU : I.ChevronD;
  // Serves both onDone and onSubmitEditing. Spaces at the ends don't count: with "Voucher" saved,
  // " Voucher " is no change and the field goes back to "Voucher". A blank name goes back too, so
  // an empty one is never sent.
  const rename = () => {
    const typed = name.trim();
    if (typed && typed !== method.name) onChange({ name: typed });
    else setName(method.name);
  };
  return (
    <View style={[styles.method, { borderColor: theme.rowRule }]}>
      <View style={styles.row}>
        <Press
          label={t('payMethods.row.editA11y', { name: method.name })}
          expanded={open}
          disabled={locked}
          onPress={() => {
            // The draft outlives the editor, which is unmounted on closing. Without this, text
            // given up earlier would be there again at the next opening.
            setName(method.name);
            setOpen(!open);
          }}
          style={styles.name}
        >
          <View style={styles.texts}>
            <Text style={[styles.label, !method.enabled && { color: theme.textMuted }]}>{method.name}</Text>
            <MutedText style={styles.rail}>{t(`paymentMethod.${method.rail_method}`)}</MutedText>
          </View>
          {!locked && <Chevron size={18} color={theme.textMuted} />}
        </Press>
        <ToggleSwitch
          value={method.enabled}
          disabled={locked}
          accessibilityLabel={method.name}
          onChange={(enabled) => onChange({ enabled })}
        />
      </View>
      {open && !locked && (
        <View style={styles.editor}>
          <Field flex label={t('settings.payments.nameLabel')}>
            <TextField
              value={name}
              onChangeText={setName}
              onDone={rename}
              onSubmitEditing={rename}
              accessibilityLabel={t('settings.payments.nameLabel')}
              maxLength={60}
            />
          </Field>
          <Field flex label={t('settings.payments.custom.moneyVia')}>
            <Segmented
              full
              options={OWN_RAILS.map((id) => ({ id, label: t(`paymentMethod.${id}`) }))}
              value={method.rail_method}
              onChange={(rail_method) => onChange({ rail_method })}
            />
          </Field>
          <GhostButton tone="danger" icon={I.Trash} onPress={props.onDelete} style={styles.delete}>
            {t('settings.payments.custom.delete')}
          </GhostButton>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  method: { borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64 },
  name: { flex: 1, minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flexShrink: 1, paddingVertical: 8, gap: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  rail: { fontSize: 13, lineHeight: 18 },
  editor: { gap: 16, paddingBottom: 16 },
  delete: { alignSelf: 'flex-start' },
});
