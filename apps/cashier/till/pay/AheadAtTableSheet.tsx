/*
 * Asks whether money that a reservation has paid ahead goes towards this bill or belongs to other
 * guests. Either answer closes the sheet and then runs `goOn`, which leads on to the payment;
 * closing the sheet without an answer doesn't go on. The deposit is settled on the server before
 * the sheet leaves, while the other answer is only noted for this bill.
 */
import { seatOf, tablesOf } from '@meradin/domain/booking/holds';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { settleReservationDeposit } from '../../api/booking/reservations';
import { peekCachedTables } from '../../api/tables/tables';
import { createOnce } from '../../api/write/once';
import { getCart } from '../../cart/cartStore';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { aheadAbout } from '../place/aheadAbout';
import { noteOthers } from '../place/paidAhead';
import { closeSheet } from '../sheets';

/** The table that others may have once they have used their money here: whoever only eats while they wait still wants it. */
function keptElsewhere(row: Reservation): string | undefined {
  // There is nothing to tell unless the reservation is still booked, the order has a table and
  // that table isn't one of those reserved.
  const { table } = getCart();
  if (row.status !== 'booked' || !table || tablesOf(row).includes(table.id)) return undefined;
  // Only tables that are in the cache already are looked at. Without them, or without a match, the
  // code is undefined and the sheet leaves its last sentence out.
  return peekCachedTables(row.outlet_id)?.find(({ id }) => id === seatOf(row))?.code;
}

/** Before anybody is asked for all of a bill at a table whose guests have paid ahead. */
export function AheadAtTableSheet(props: { billId: string; row: Reservation; goOn: () => void }) {
  const { billId, row, goOn } = props;
  const t = useT();
  const locale = useLocale();
  // On phones its button lies where the one was that led here.
  const isSeen = useIsSeen();
  const { busy, problem, attempt } = useAttempt();
  // Kept in state so that a second press after a failure goes through the same `once` as the
  // first, not through a new one that knows nothing of it.
  const [once] = useState(createOnce);
  const leave = () => {
    closeSheet();
    // The payment comes up once this sheet has left.
    setTimeout(goOn);
  };
  const { contact_name: name, dp_paid = 0 } = row;
  const kept = keptElsewhere(row);
  const asked = t('reservasi.deposit.aheadAsk', { name });
  const frees = kept && t('reservasi.deposit.freesTpl', { table: t('sellCart.tableTpl', { code: kept }) });
  return (
    <ModalSheet
      title={t('reservasi.deposit.aheadTpl', { name, amount: fmtIDR(dp_paid) })}
      width={480}
      onClose={closeSheet}
      notice={problem && <Note tone="danger">{problem}</Note>}
      footer={
        <>
          <GhostButton
            style={styles.button}
            onPress={() => {
              // This button isn't given `busy`, so the press itself has to be ignored while the
              // deposit is being settled: otherwise one reservation could get both answers.
              if (busy || !isSeen()) return;
              noteOthers(billId, row);
              leave();
            }}
          >
            {t('reservasi.deposit.others')}
          </GhostButton>
          <PrimaryCta
            style={styles.button}
            label={t('reservasi.deposit.useFor')}
            busy={busy}
            onPress={() => {
              if (!isSeen()) return;
              void attempt(async () => {
                // If this throws, `leave` isn't reached: the sheet stays open, and the payment
                // doesn't come up with a deposit that wasn't settled.
                await once(row.id, (id) => settleReservationDeposit(row.id, { order_id: billId }, id));
                leave();
              });
            }}
          />
        </>
      }
    >
      <Text style={styles.text}>{[aheadAbout(row, locale, t), asked, frees].filter(Boolean).join('\n')}</Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  text: { paddingBottom: 8, fontSize: 15, lineHeight: 21 },
  button: { flex: 1 },
});
