import { useCart } from '../../cart/cartStore';
import type { UnitPage } from '../unit/unitPage';
import { OvertimeRow } from './OvertimeRow';
import { usePlayingOnBill } from './playing';
import { RentalClockHeader } from './RentalClockHeader';

/** Above the order of guests who play meanwhile: their units, with what is asked for most. */
export function PlayingStrip(props: {
  compact: boolean;
  onOpen: (tableId: string, page?: UnitPage) => void;
}) {
  const { sessions, lines } = usePlayingOnBill(useCart(({ orderId }) => orderId));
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
    </>
  );
}
