import { useSyncExternalStore } from 'react';
import { useCart } from '../../cart/cartStore';
import { getRentalVersion, subscribeRental } from '../session/rentalStore';
import type { UnitPage } from '../unit/unitPage';
import { OvertimeRow } from './OvertimeRow';
import { stoppedOnBill, usePlayingOnBill } from './playing';
import { RentalClockHeader } from './RentalClockHeader';
import { StoppedUnit } from './StoppedUnit';

/** Above the order of guests who play meanwhile: their units, with what is asked for most. */
export function PlayingStrip(props: {
  compact: boolean;
  onOpen: (tableId: string, page?: UnitPage) => void;
}) {
  const orderId = useCart((cart) => cart.orderId);
  const { sessions, lines } = usePlayingOnBill(orderId);
  useSyncExternalStore(subscribeRental, getRentalVersion, getRentalVersion);
  const late = lines.filter(({ rentalDetail }) => rentalDetail?.['overtimeMinutes'] !== undefined);
  return (
    <>
      {sessions.map((session) => (
        <RentalClockHeader
          key={session.id}
          session={session}
          price={lines
            .filter(({ rentalSessionId }) => rentalSessionId === session.id)
            .reduce((sum, { price }) => sum + price, 0)}
          {...props}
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
