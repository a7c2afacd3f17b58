import { getCart } from '../../cart/cartStore';
import { IntakePane } from '../../titipan/intake/IntakePane';
import { useHasPressedIntake, useIsIntake } from '../../titipan/intake/intakeMode';
import { DiscountLink } from '../discount/DiscountLink';
import { useDiscountLimit } from '../discount/useDiscountLimit';
import { readRules } from '../pay/dueBill';
import { useShownSale } from '../pay/lastSale';
import { PaidAheadStrip } from '../session/PaidAheadStrip';
import { SessionAsk } from '../session/SessionAsk';
import { openSheet } from '../sheets';
import { useTillActions } from './actions';
import { DraftLines } from './DraftLines';
import { OrderPane } from './OrderPane';
import { useClearOrder } from './useClearOrder';

/** What is sold now, or what a customer leaves here. */
export function TicketPane(props: { width: number; onClose?: () => void }) {
  const clear = useClearOrder();
  const { park } = useTillActions();
  const limit = useDiscountLimit();
  // The change is still to be given, unless somebody goes on to the next things.
  const isPaid = useShownSale() !== null;
  const hasPressed = useHasPressedIntake();
  return useIsIntake() && (!isPaid || hasPressed) ? (
    <IntakePane
      {...props}
      lines={
        <>
          <PaidAheadStrip />
          <SessionAsk />
          <DraftLines />
        </>
      }
      discount={<DiscountLink />}
      // Lines may have gone since somebody agreed to it.
      mayLeave={() => limit.allow(getCart())}
      onRefused={readRules}
      onMember={() => openSheet({ kind: 'member' })}
      onClear={clear}
      onHold={park}
    />
  ) : (
    <OrderPane {...props} />
  );
}
