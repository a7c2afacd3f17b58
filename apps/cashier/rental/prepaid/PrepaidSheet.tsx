import type { RentalConfig } from '@meradin/domain/rental/config';
import type { Tender } from '@meradin/wire/bills/bills';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isLocalCustomerId } from '../../api/customers/customers';
import { DisplayError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { fetchReceipt } from '../../api/payment/receipts';
import { openPrepaidSaleOf, sellPrepaidTime } from '../../api/rental/prepaidTime';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { SectionLabel } from '../../kit/settings/SectionLabel';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { printFirstReceipt, snapshotOf } from '../../printer/slips/printReceiptForOrder';
import { useCan } from '../../session/permissions/useCan';
import { requireShift } from '../../shift/needShift';
import { rentalNow } from '../session/rentalStore';
import { ChoiceRow } from '../unit/ChoiceRow';
import { kuotaOffers, type PrepaidOffer } from './kuotaOffers';
import { LotRows } from './LotRows';
import { lastDayText, prepaidHoursText } from './lotTexts';

const RECEIPT_MS = 1500;

interface SheetProps {
  member: { id: string; name: string };
  config: RentalConfig;
  outletId: string;
  /** What the member has, where the screen below doesn't say it. */
  lots?: readonly PrepaidLot[];
  /** Where they are bought to be played now: only those that count there. */
  offers?: readonly PrepaidOffer[];
  onChanged: () => void;
  onClose: () => void;
}

/** The hours of one member: what is left of them, and more to buy. */
export function PrepaidSheet({ member, config, outletId, lots, onChanged, onClose, ...props }: SheetProps) {
  const t = useT();
  const locale = useLocale();
  const toast = useToast();
  const maySell = useCan('rental.kuota.manage');
  const isOffline = useOnlineStatus() === 'offline';
  const all = useMemo(() => kuotaOffers(config, outletId), [config, outletId]);
  const { offers = all } = props;
  // Money that may be booked already is asked about before anything else is taken.
  const [open] = useState(() => openPrepaidSaleOf(member.id));
  const [wanted, want] = useState<{ id: string; name: string; total: number } | null>(
    open ? { ...open.product, total: open.payment.amount } : null,
  );

  const pay = async ([payment]: readonly Tender[]): Promise<PaidResult> => {
    await requireShift();
    if (!payment || !wanted) throw new Error('rental: prepaid hours without money');
    const { id, name } = wanted;
    const sale = { customerId: member.id, outletId, payment, product: { id, name } };
    const answer = await sellPrepaidTime(sale).catch((error) => {
      // Nothing has left this till: the guest may as well keep the money.
      if (openPrepaidSaleOf(member.id)) throw error;
      throw new DisplayError(translateApiError(error, t, 'paysheet.failed'));
    });
    // The money is booked: paper that fails can be printed again from the list of payments.
    if (printsByItself())
      printFirstReceipt(answer.order_id).catch(() => toast.show(t('tx.toast.printFailed')));
    onChanged();
    const until = lastDayText(answer.lot);
    // The change may wait for it a moment, and no longer.
    const read = await raceWithTimeout(fetchReceipt(answer.order_id), RECEIPT_MS).catch(() => null);
    return {
      kind: 'noSale',
      id: answer.order_id,
      ...(read?.kind === 'settled' && { receipt: snapshotOf(read.result) }),
      note: until
        ? t('rental.prepaid.doneUntilTpl', { name: member.name, pack: name, day: until })
        : t('rental.prepaid.doneTpl', { name: member.name, pack: name }),
    };
  };

  if (wanted) {
    return (
      <PaymentSheet
        due={wanted.total}
        title={`${wanted.name} · ${member.name}`}
        parts={false}
        nextLabel={t('rental.prepaid.next')}
        uncertain={open && [open.payment]}
        onPay={pay}
        onClose={() => (open ? onClose() : want(null))}
        onDone={onClose}
      />
    );
  }
  const isUnsynced = isLocalCustomerId(member.id);
  return (
    <ModalSheet width={520} title={t('rental.prepaid.title')} subtitle={member.name} onClose={onClose}>
      <View style={styles.body}>
        {isUnsynced && <Note tone="gold">{t('error.code.kuotaMemberUnsynced')}</Note>}
        {lots && <LotRows lots={lots} nowSec={rentalNow(outletId)} />}
        {maySell && offers.length > 0 && (
          <>
            <SectionLabel>{t('rental.prepaid.buy')}</SectionLabel>
            {isOffline && <Note tone="gold">{t('rental.prepaid.offline')}</Note>}
            {offers.map((offer) => (
              <ChoiceRow
                key={offer.id}
                testID={`prepaid-${offer.name}`}
                title={offer.name}
                sub={[
                  timeSpan(offer.minutes, t),
                  offer.expiryDays === null
                    ? t('rental.kuota.forever')
                    : t('rental.kuota.days', { n: offer.expiryDays }),
                  prepaidHoursText(offer.hours, t, locale),
                ]
                  .filter(Boolean)
                  .join(' · ')}
                value={fmtIDR(offer.total)}
                disabled={isOffline || isUnsynced}
                onPress={() => want(offer)}
              />
            ))}
          </>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ body: { gap: 8 } });
