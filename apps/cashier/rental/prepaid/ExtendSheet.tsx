/*
 * Lets staff give a member more days on a purchase of hours, with a reason. The days chosen are
 * turned into a new last day for the button, and the request goes out through the manager change,
 * which supplies the event id and the approval. On success onDone is the caller's sign to read the
 * hours again.
 */
import { rentalDayClockOf } from '@meradin/domain/rental/clock/businessDay';
import { rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalKuotaExtendTo, rentalKuotaLastDay } from '@meradin/domain/rental/prepaid/expiry';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import { useState } from 'react';
import { extendPrepaidTime } from '../../api/rental/prepaidTime';
import { useT } from '../../i18n/I18nProvider';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { ChipsPart } from './ChipsPart';
import { lastDayText } from './lotTexts';
import { useManagerChange } from './useManagerChange';

const DAYS = [7, 14, 30, 90];
/**
 * Each id needs a text under rental.prepaid.reason. It is that translated text that is sent as the
 * reason, not the id.
 */
const REASONS = ['sick', 'closed', 'asked'] as const;

/** Hours that would lapse before their member can play them. */
export function ExtendSheet(props: {
  name: string;
  lot: PrepaidLot;
  config: RentalConfig;
  outletId: string;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { lot, config, outletId, onDone, onClose } = props;
  const [days, setDays] = useState(30);
  const [reason, setReason] = useState<(typeof REASONS)[number]>('sick');
  // Once isFixed is set both rows of chips are locked, so what is on screen stays what was sent.
  const { isBusy, isFixed, error, send } = useManagerChange(t('rental.prepaid.extend'), onDone);
  const clock = rentalDayClockOf(config.outlets.find(({ id }) => id === outletId));
  // Needs a purchase that expires; LotRows offers the button for no other. This old expiry is sent
  // along with the number of days, and not the new date.
  const endsAt = lot.expires_at!;
  // For display: the button and the line describing the change both show it. It is reckoned on the
  // outlet's day clock, from the same expiry and days that are sent.
  const day = lastDayText({
    last_day: rentalISODate(rentalKuotaLastDay(clock, rentalKuotaExtendTo(clock, endsAt, days))),
  });
  return (
    <ButtonSheet
      width={480}
      title={t('rental.prepaid.extend')}
      subtitle={`${lot.product_name} · ${t('rental.prepaid.untilTpl', { day: lastDayText(lot) })}`}
      busy={isBusy}
      onClose={onClose}
      label={t('rental.prepaid.extendToTpl', { day })}
      onPress={() =>
        void send(
          (client_event_id, approval) =>
            extendPrepaidTime(
              lot.lot_id,
              { client_event_id, expires_at: endsAt, days, reason: t(`rental.prepaid.reason.${reason}`) },
              approval,
            ),
          `${props.name} · ${lot.product_name} · ${lastDayText(lot)} → ${day}`,
        )
      }
    >
      <ChipsPart
        label={t('rental.prepaid.longer')}
        options={DAYS.map((n) => ({ id: n, label: t('rental.prepaid.daysTpl', { n }) }))}
        value={days}
        disabled={isFixed}
        onChange={setDays}
      />
      <ChipsPart
        label={t('rental.prepaid.why')}
        options={REASONS.map((id) => ({ id, label: t(`rental.prepaid.reason.${id}`) }))}
        value={reason}
        disabled={isFixed}
        onChange={setReason}
      />
      {error && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}
