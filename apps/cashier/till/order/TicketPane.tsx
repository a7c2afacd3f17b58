import { IntakePane } from '../../titipan/intake/IntakePane';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { DraftLines } from './DraftLines';
import { OrderPane } from './OrderPane';
import { useClearOrder } from './useClearOrder';

/** What is sold now, or what a customer leaves here. */
export function TicketPane(props: { width: number; onClose?: () => void }) {
  const clear = useClearOrder();
  return useIsIntake() ? (
    <IntakePane {...props} lines={<DraftLines />} onClear={clear} />
  ) : (
    <OrderPane {...props} />
  );
}
