/*
 * Lets staff note the number a platform gave to a booking and the amount the guests paid there.
 * The draft belongs to the caller: what is typed or entered goes out through onChange as a partial
 * draft and comes back as a prop. The one thing kept here is whether the amount pad is open. The
 * reservations of the outlet are read just to warn when another booking already carries the same
 * number.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useReservations } from '../../api/booking/useGuestLists';
import type { GuestDraft } from '../../booking/desk';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';

/**
 * Caps the text twice: the field stops typing at this length, and the slice in the handler cuts
 * whatever still arrives longer.
 */
const REF_LENGTH = 40;

/** Of guests who have booked and paid with a platform: its number for them, and how much they paid there. */
export function PlatformPart(props: {
  outletId: string;
  draft: GuestDraft;
  /** What the time will cost here. */
  full: number | null;
  /**
   * Gets the changed fields alone; the caller has to merge them into the draft.
   */
  onChange: (next: Partial<GuestDraft>) => void;
}) {
  const t = useT();
  const { outletId, draft, full, onChange } = props;
  // A draft without a number or an earlier payment counts as '' and 0, so the field stays
  // controlled and the comparisons below need no null checks.
  const { id, platformRef = '', deposit, paid = 0 } = draft;
  // The pad is mounted while this is true, so it starts afresh at each opening: with the amount
  // entered before, else the full price, else nothing.
  const [isPaying, setPaying] = useState(false);
  const reservations = useReservations(outletId) ?? [];
  // Looks for another booking with this number. The booking being edited is left out by its id, or
  // it would clash with itself once saved; cancelled ones free their number; and an empty number
  // matches nothing. A match shows a hint with the other guest's name and doesn't block anything
  // here.
  const other = reservations.find(
    (row) =>
      row.id !== id &&
      row.status !== 'cancelled' &&
      platformRef.trim() !== '' &&
      row.booking_platform_ref === platformRef.trim(),
  );
  // Zero stands for nothing entered yet: the chip then asks for an amount. With 50,000 entered of
  // a full 200,000 the hint names the remaining 150,000.
  const amount = deposit?.payment.amount ?? 0;
  return (
    <>
      <FormPart
        label={t('rental.booking.ayo.ref')}
        hint={other && t('rental.booking.ayo.refTakenTpl', { name: other.contact_name })}
      >
        <TextField
          testID="booking-ref"
          value={platformRef}
          onChangeText={(text) => onChange({ platformRef: text.toUpperCase().slice(0, REF_LENGTH) })}
          accessibilityLabel={t('rental.booking.ayo.ref')}
          autoCapitalize="characters"
          maxLength={REF_LENGTH}
          returnKeyType="done"
        />
      </FormPart>
      <FormPart
        label={t('rental.booking.ayo.paid')}
        hint={
          draft.wasSent
            ? t('rental.booking.dpAfterSaving')
            : paid > 0
              ? t('rental.booking.dpPaidTpl', { amount: fmtIDR(paid) })
              : full !== null && amount > 0 && amount < full
                ? t('rental.booking.ayo.restTpl', { amount: fmtIDR(full - amount) })
                : undefined
        }
      >
        <View style={styles.row}>
          <SelectChip
            testID="booking-ayo-paid"
            label={amount > 0 ? fmtIDR(amount) : t('rental.booking.ayo.enter')}
            selected={amount > 0}
            disabled={draft.wasSent ?? false}
            onPress={() => setPaying(true)}
          />
        </View>
      </FormPart>
      {isPaying && (
        <PadEntrySheet
          open
          title={t('rental.booking.ayo.paid')}
          subtitle={full === null ? undefined : t('rental.start.dpOfTpl', { total: fmtIDR(full) })}
          initial={String(amount || full || '')}
          replaceOnType
          primaryLabel={t('rental.start.dpTake')}
          onClose={() => setPaying(false)}
          onSubmit={(text) => {
            // Replaces the deposit as a whole, with the platform as its payment method. An amount
            // of 0 therefore looks the same as none entered.
            onChange({ deposit: { payment: { method: 'ayo', amount: Number(text) }, label: 'AYO' } });
            setPaying(false);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
