import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { editBookingOnline } from '../../api/booking/bookings';
import { newClientEventId } from '../../api/write/clientEventId';
import { mayBeDone } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ProblemText } from '../../kit/text/ProblemText';
import { translateBookingError } from '../bookingError';

/** Who comes, how to reach them, and what was agreed. */
export function EditPart({ booking, onClose }: { booking: ServiceBooking; onClose: () => void }) {
  const t = useT();
  const [name, setName] = useState(booking.contact_name);
  const [phone, setPhone] = useState(booking.contact_phone_e164);
  const [note, setNote] = useState(booking.note);
  const { busy, problem, setError, attempt } = useAttempt({ textOf: translateBookingError });
  const [before] = useState(booking);
  // After a lost answer the server may have what was typed then.
  const [wasSent, setSent] = useState(false);
  const save = () => {
    const typed = phone.trim();
    const number = typed ? normalizeIDPhone(typed) : null;
    if (!name.trim()) return setError(t('reservasi.form.missingName'));
    if (typed && !number) return setError(t('error.code.serviceBookingPhoneInvalid'));
    void attempt(async () => {
      // What another till has changed meanwhile stays as it is.
      await editBookingOnline(booking.id, {
        client_event_id: newClientEventId(),
        ...((wasSent || name !== before.contact_name) && { contact_name: name }),
        ...((wasSent || phone !== before.contact_phone_e164) && { contact_phone_e164: number }),
        ...((wasSent || note !== before.note) && { note }),
      }).catch((failure) => {
        if (mayBeDone(failure)) setSent(true);
        throw failure;
      });
      onClose();
    });
  };
  return (
    <View style={styles.form}>
      <TextField
        accessibilityLabel={t('reservasi.form.name')}
        placeholder={t('reservasi.form.name')}
        purpose="personName"
        maxLength={200}
        value={name}
        onChangeText={setName}
      />
      <TextField
        accessibilityLabel={t('booking.create.phone')}
        placeholder={t('booking.create.phone')}
        keyboardType="phone-pad"
        maxLength={30}
        value={phone}
        onChangeText={setPhone}
      />
      <TextField
        accessibilityLabel={t('reservasi.form.note')}
        placeholder={t('reservasi.form.note')}
        maxLength={2000}
        value={note}
        onChangeText={setNote}
      />
      <ProblemText>{problem}</ProblemText>
      <View style={styles.buttons}>
        <GhostButton style={styles.grow} onPress={onClose}>
          {t('common.cancel')}
        </GhostButton>
        <GhostButton testID="bk-edit-save" disabled={busy} style={styles.grow} onPress={() => void save()}>
          {t('common.save')}
        </GhostButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 8, paddingVertical: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
});
