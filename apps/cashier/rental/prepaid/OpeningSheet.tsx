/*
 * Enters the hours a member still has on paper as prepaid time in the till. Staff pick a product
 * the hours are like, then whole hours and quarters; from these come the minutes to send and the
 * value they stand for. The value is shown here and put in the line that describes the change, but
 * isn't part of the request. Saving goes through the manager change, and onDone follows when it is
 * through.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { kuotaOpeningValue } from '@meradin/domain/rental/prepaid/openingValue';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { takeOverPrepaidTime } from '../../api/rental/prepaidTime';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { FormPart } from '../../kit/form/FormPart';
import { fmtIDR } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { ChipsPart } from './ChipsPart';
import { kuotaOffers } from './kuotaOffers';
import { useManagerChange } from './useManagerChange';

/**
 * Minutes on top of the whole hours, so a rest on the card is entered to the quarter.
 */
const QUARTERS = [0, 15, 30, 45];

/** Hours that are left on a member's paper card. They were paid long ago: no money moves. */
export function OpeningSheet(props: {
  member: { id: string; name: string };
  config: RentalConfig;
  outletId: string;
  onDone: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { member, config, outletId, onDone, onClose } = props;
  // Kept between renders, as the list depends on nothing but the config and the outlet and would
  // otherwise be rebuilt at each tap.
  const offers = useMemo(() => kuotaOffers(config, outletId), [config, outletId]);
  // Needs at least one offer. PrepaidCard shows the button to this sheet only if there is one;
  // opened without, this line would throw.
  const [productId, setProduct] = useState(offers[0]!.id);
  const [hours, setHours] = useState(1);
  const [quarter, setQuarter] = useState(0);
  // When isFixed is set nothing may change any more. The chips are disabled, while the stepper is
  // shielded by a view that lets no touches through.
  const { isBusy, isFixed, error, send } = useManagerChange(t('rental.prepaid.opening'), onDone);
  // Looked up in the config by id, as the value is reckoned from the whole product. The id always
  // comes from the offers made out of this same config.
  const product = config.kuota_products.find(({ id }) => id === productId)!;
  // Two hours and 45 make 165. At 0 the save button is disabled, so an empty card can't be
  // entered.
  const minutes = hours * 60 + quarter;
  // Follows the product as well as the time: the same minutes can be worth something else when
  // another product is picked.
  const worth = fmtIDR(kuotaOpeningValue(product, minutes));
  return (
    <ButtonSheet
      width={480}
      title={t('rental.prepaid.opening')}
      subtitle={member.name}
      busy={isBusy}
      onClose={onClose}
      label={t('rental.prepaid.openingSave')}
      disabled={minutes === 0}
      onPress={() =>
        void send(
          (client_event_id, approval) =>
            takeOverPrepaidTime(
              member.id,
              {
                client_event_id,
                outlet_id: outletId,
                product_id: productId,
                minutes,
                reason: t('rental.prepaid.reason.paper'),
              },
              approval,
            ),
          `${member.name} · ${timeSpan(minutes, t)} · ${worth}`,
        )
      }
    >
      <ChipsPart
        label={t('rental.prepaid.like')}
        options={offers.map(({ id, name }) => ({ id, label: name }))}
        value={productId}
        disabled={isFixed}
        onChange={setProduct}
      />
      <FormPart label={t('rental.prepaid.hoursLeft')}>
        <View pointerEvents={isFixed ? 'none' : 'auto'} style={styles.hours}>
          <CountStepper count={hours} max={999} onChange={setHours} />
        </View>
      </FormPart>
      <ChipsPart
        label={t('rental.prepaid.minutesLeft')}
        options={QUARTERS.map((n) => ({ id: n, label: String(n) }))}
        value={quarter}
        disabled={isFixed}
        onChange={setQuarter}
      />
      <Text style={styles.worth}>{t('rental.prepaid.worthTpl', { amount: worth })}</Text>
      {error && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  hours: { alignItems: 'flex-start' },
  worth: { fontSize: 14, lineHeight: 20 },
});
