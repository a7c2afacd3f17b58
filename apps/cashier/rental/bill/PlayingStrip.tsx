/*
 * Stacks all rental rows of the current bill: a clock header for each running session, the
 * question about the member, units not billed yet, overtime of players, and units that have
 * stopped. Sessions and lines come from usePlayingOnBill, and lines are matched to their unit by
 * rentalSessionId. Presses go up through onOpen, with a page and a draft where the row needs them.
 */
import { useSyncExternalStore } from 'react';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import type { CartLine } from '../../order/cartLine';
import { getRentalVersion, subscribeRental } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import type { UnitPage } from '../unit/unitPage';
import { MemberRow } from './MemberRow';
import { OvertimeRow, OwedTimeRow } from './OvertimeRow';
import { stoppedOnBill, usePlayingOnBill } from './playing';
import { RentalClockHeader } from './RentalClockHeader';
import { StoppedUnit } from './StoppedUnit';

/**
 * Adds prices with their sign, so discounts lower the sum; no lines give 0.
 */
const sumOf = (lines: readonly CartLine[]) => lines.reduce((sum, { price }) => sum + price, 0);

/** Above the order of guests who play meanwhile: their units, with what is asked for most. */
export function PlayingStrip(props: {
  compact: boolean;
  onOpen: (tableId: string, page?: UnitPage, draft?: object) => void;
}) {
  const t = useT();
  const orderId = useCart((cart) => cart.orderId);
  const { sessions, unbilled, lines } = usePlayingOnBill(orderId);
  // The version itself isn't used. Subscribing draws the strip again when the rental store
  // changes, which the plain call to stoppedOnBill below can't bring about.
  useSyncExternalStore(subscribeRental, getRentalVersion);
  const late = lines.filter(({ rentalDetail }) => rentalDetail?.['overtimeMinutes'] !== undefined);
  return (
    <>
      {sessions.map((session) => {
        const ofUnit = lines.filter(({ rentalSessionId }) => rentalSessionId === session.id);
        // Adjustments are among the lines of the unit too, so the price already has them taken
        // off. The header gets them with the sign turned: lines of 50000 and -10000 show a price
        // of 40000 and a discount of 10000.
        const discounts = ofUnit.filter(({ lineKind }) => lineKind === 'time_adjust');
        return (
          <RentalClockHeader
            key={session.id}
            session={session}
            price={sumOf(ofUnit)}
            discount={-sumOf(discounts)}
            {...props}
          />
        );
      })}
      {sessions.map((session) => (
        <MemberRow key={session.id} session={session} onOpen={props.onOpen} />
      ))}
      {unbilled.map(({ id, table_id }) => (
        <OwedTimeRow
          key={id}
          text={`${unitCodeOf(table_id)} · ${t('rental.state.belum_ditagih')}`}
          price={sumOf(lines.filter(({ rentalSessionId }) => rentalSessionId === id))}
          onPress={() => props.onOpen(table_id, 'bill', { sessionId: id })}
        />
      ))}
      {late.map((line) => (
        <OvertimeRow key={line.id} line={line} onOpen={props.onOpen} />
      ))}
      {stoppedOnBill(orderId).map((session) => (
        <StoppedUnit key={session.id} session={session} />
      ))}
    </>
  );
}
