import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { NumberOwner } from '../../customers/picker/NumberOwner';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { BookingDraft } from './bookingDraft';

/** Who comes: typed, or somebody who is known. */
export function ContactPart(props: {
  draft: BookingDraft;
  change: (next: Partial<BookingDraft>) => void;
  nameInput: RefObject<TextInputHandle | null>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { draft, change } = props;
  const [isPicking, setPicking] = useState(false);
  const isKnown = draft.customerId !== null;
  const pick = ({ id, name, phone }: ListedCustomer) =>
    change({ customerId: id, name, phone: localIDPhone(phone ?? '') || draft.phone });
  return (
    <>
      <View style={styles.row}>
        <View style={styles.field}>
          <TextField
            testID="bk-name"
            inputRef={props.nameInput}
            placeholder={t('reservasi.form.name')}
            accessibilityLabel={t('reservasi.form.name')}
            purpose="personName"
            maxLength={200}
            value={draft.name}
            onChangeText={(next) => change({ name: next, customerId: null })}
          />
        </View>
        <View style={styles.field}>
          <TextField
            testID="bk-phone"
            placeholder={t('booking.create.phone')}
            accessibilityLabel={t('booking.create.phone')}
            keyboardType="phone-pad"
            maxLength={30}
            value={draft.phone}
            onChangeText={(phone) => change({ phone })}
          />
        </View>
        <Press
          testID="bk-member"
          label={t('reservasi.form.member')}
          selected={isKnown}
          onPress={() => setPicking(true)}
          style={[styles.member, { backgroundColor: isKnown ? theme.chosen : theme.chip }]}
        >
          <I.User size={20} color={isKnown ? theme.onChosen : theme.textSub} />
        </Press>
        <CustomerSearchSheet
          open={isPicking}
          onClose={() => setPicking(false)}
          onPick={(member) => {
            pick(member);
            setPicking(false);
          }}
        />
      </View>
      {!isKnown && <NumberOwner phone={draft.phone} onPick={pick} />}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  field: { flex: 1, minWidth: 0 },
  member: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
