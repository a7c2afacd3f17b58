/*
 * Puts together what the approval sheet needs to ask for a PIN on a cancel. The approvers come
 * from the cached staff list, narrowed to this outlet and then by `eligibleApprovers`, while a
 * fresh list is requested once on opening. The grant goes to `onApproved`; nothing is cancelled
 * here.
 */
import { eligibleApprovers, type LineApprovalFacts } from '@meradin/domain/access/lineCancel';
import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { useEffect } from 'react';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { listStaff, useCachedStaff } from '../../api/team/staff';
import type { CartLine } from '../../order/cartLine';
import { LineCancelApprovalSheet } from '../../session/approval/LineCancelApprovalSheet';
import { useLineCancelSettings } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';
import type { ApprovalGrant } from '../../session/types';
import type { LineToCancel } from './cancelRules';

/**
 * A decision that asks only for a reason never gets here; callers have to rule it out first.
 */
type NeedsPin = Exclude<LineToCancel['decision'], { kind: 'reason' }>;

/** The PIN without which a cancel doesn't count: the cashier's own, or of somebody who may do it alone. */
export function CancelApproval({
  kind,
  capability,
  line,
  itemName,
  facts,
  reason,
  onBack,
  onApproved,
}: NeedsPin & {
  line: CartLine;
  itemName: string;
  facts: LineApprovalFacts;
  reason: string;
  onBack: () => void;
  onApproved: (approval: ApprovalGrant) => void;
}) {
  const { staffId, staffName } = useSession().session;
  const settings = useLineCancelSettings();
  const outletId = useTillPairing()?.outletId ?? '';
  // Until there is a cached list nobody is offered as approver.
  const staff = useCachedStaff() ?? [];
  useEffect(() => {
    // A failed request only leaves a warning, so the sheet goes on with the staff it already has.
    listStaff().catch((error) => console.warn('till: who may approve has perhaps changed', error));
  }, []);
  const here = staff.filter(({ outletIds }) => isForOutlet(outletIds, outletId));
  return (
    <LineCancelApprovalSheet
      open
      kind={kind}
      capability={capability}
      itemName={itemName}
      reason={reason}
      outletId={outletId}
      orderItemId={line.serverLineId ?? null}
      actor={{ userId: staffId, name: staffName }}
      approvers={eligibleApprovers(here, capability, settings, facts)}
      line={facts}
      onCancel={onBack}
      onApproved={onApproved}
    />
  );
}
