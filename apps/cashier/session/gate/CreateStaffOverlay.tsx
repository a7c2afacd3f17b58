/*
 * Makes a staff member from a name, a role and a PIN, and tells the parent when the server has
 * accepted them. Every edit goes through one function, which also drops the id of the last try. An
 * unchanged form can therefore be sent again as the same request, while an edited one counts as a
 * new request. Failures come back through useAttempt as a translated text above the button.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createStaff, type NewStaff, StaffCreateError } from '../../api/team/createStaff';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { secureUuidV4 } from '../../platform/random';
import { staffRoleFromServer, staffRoleLabelKey } from '../staffRoles';
import { useFittingRoles } from '../useFittingRoles';

/**
 * The candidates only: useFittingRoles decides which of them are offered. The form starts with
 * 'cashier'.
 */
const ROLES: NewStaff['role'][] = ['cashier', 'manager', 'waiter', 'kitchen'];

/**
 * From the code of a failure to the end of a translation key. For example, phone_already_exists
 * becomes createStaff.error.phoneTaken, and both PIN codes share one text.
 */
const ERRORS: Partial<Record<string, string>> = {
  phone_already_exists: 'phoneTaken',
  email_already_exists: 'emailTaken',
  outlet_required: 'multipleOutlets',
  no_outlet: 'noOutlet',
  pin_invalid_length: 'pinFormat',
  pin_must_be_digits: 'pinFormat',
  network: 'network',
};

const whyNotMade = (failure: unknown, t: Translate) => {
  // An error of another class, or a code that isn't in the table, ends in the generic text.
  const code = failure instanceof StaffCreateError ? failure.code : '';
  return t(`createStaff.error.${ERRORS[code] ?? 'generic'}`);
};

/** The first person of a business that has none to choose. */
export function CreateStaffOverlay(props: { open: boolean; onClose: () => void; onCreated: () => void }) {
  const t = useT();
  const roles = useFittingRoles(ROLES);
  const [form, setForm] = useState<NewStaff>({ displayName: '', role: 'cashier', pin: '' });
  const { busy, problem, attempt } = useAttempt({ textOf: whyNotMade });
  // A try whose answer got lost is the same person when it is repeated.
  const eventId = useRef<string>(undefined);
  const change = (part: Partial<NewStaff>) => {
    // Different details are a different person, so the next try must not reuse the id of the one
    // before.
    eventId.current = undefined;
    setForm((now) => ({ ...now, ...part }));
  };
  // A name of spaces alone doesn't count, and the PIN must have its full length. The field already
  // strips everything but digits and cuts off the rest.
  const isComplete = form.displayName.trim() !== '' && form.pin.length === PIN_LENGTH;

  const create = () =>
    attempt(async () => {
      // Made at the first try and kept after a failure. If the answer to try one is lost, try two
      // sends the same id with the same details.
      eventId.current ??= secureUuidV4();
      await createStaff({ ...form, clientEventId: eventId.current });
      // Reached only when the server has accepted the person. A failure skips both calls, so the
      // sheet stays open with what was typed.
      props.onClose();
      props.onCreated();
    });

  return (
    <ButtonSheet
      open={props.open}
      busy={busy}
      onClose={props.onClose}
      title={t('createStaff.title')}
      icon={I.UserPlus}
      label={t('createStaff.cta')}
      disabled={!isComplete}
      onPress={() => void create()}
    >
      <View style={styles.form}>
        <Text style={styles.label}>{t('createStaff.name')}</Text>
        <TextField
          value={form.displayName}
          onChangeText={(displayName) => change({ displayName })}
          accessibilityLabel={t('createStaff.name')}
          maxLength={120}
        />
        <Text style={styles.label}>{t('createStaff.role')}</Text>
        <View style={styles.roles}>
          {roles.map((role) => (
            <SelectChip
              key={role}
              label={t(staffRoleLabelKey(staffRoleFromServer(role)))}
              selected={form.role === role}
              onPress={() => change({ role })}
            />
          ))}
        </View>
        <Text style={styles.label}>{t('createStaff.pin')}</Text>
        <TextField
          value={form.pin}
          onChangeText={(text) => change({ pin: text.replace(/\D/g, '').slice(0, PIN_LENGTH) })}
          accessibilityLabel={t('createStaff.pin')}
          keyboardType="number-pad"
          mono
        />
        <ProblemText>{problem}</ProblemText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: 8 },
  label: { marginTop: 8, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  roles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
