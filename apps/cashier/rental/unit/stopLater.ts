import type { RentalSession } from '../../api/rental/rentalBoard';
import { stopSessions } from '../bill/stopPlaying';
import { rentalNow } from '../session/rentalStore';
import { revertStop } from '../session/rentalUndo';
import type { UnitDesk } from './useUnitDesk';

/** The unit is free for the next guests, and the bill stays open. */
export const stopLater = ({ act, clock, codeOf, say, t }: UnitDesk, session: RentalSession) =>
  void act(async () => {
    await stopSessions([session]);
    const time = clock(session, rentalNow(session.outlet_id));
    say(t('rental.later.toastTpl', { code: codeOf(session.table_id), time }), () => revertStop(session.id));
  });
