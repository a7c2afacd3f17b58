/*
 * Asks for the PIN that allows one order line to be cancelled, and hands the resulting grant to
 * the caller. With "self_pin" the actor is the one choice and the list is hidden; otherwise the
 * approvers are offered. The exchange keeps the whole grant in a ref and returns a shorter result
 * to the sheet; onAccepted then passes on the grant from the ref.
 */
import type { Approver, LineApprovalFacts, LineCancelDecision } from '@meradin/domain/access/lineCancel';
import { useRef } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { staffRoleFromServer } from '../staffRoles';
import type { ApprovalGrant } from '../types';
import { exchangeApprovalPin } from './exchangeApprovalPin';
import { ManagerPinSheet } from './ManagerPinSheet';
import { PIN_REFUSED_KEY, type PinExchange } from './useManagerPinExchange';

/**
 * Narrows the decisions to those that take a PIN, so the sheet can't be given another kind.
 */
type NeedsPin = Extract<LineCancelDecision, { kind: 'self_pin' | 'approval' }>;

interface LineCancelApprovalProps extends NeedsPin {
  open: boolean;
  itemName: string;
  reason: string;
  outletId: string;
  /** Null until the server has named the line. */
  orderItemId: string | null;
  /** Who cancels. */
  actor: { userId: string; name: string };
  /** Only asked when somebody else has to agree. */
  approvers: readonly Approver[];
  line: LineApprovalFacts;
  onCancel: () => void;
  onApproved: (approval: ApprovalGrant) => unknown;
}

/** The PIN that cancels a line: one's own, or that of someone who could cancel it alone. */
export function LineCancelApprovalSheet(props: LineCancelApprovalProps) {
  const t = useT();
  const { kind, capability, outletId, orderItemId, actor, line } = props;
  const isOwn = kind === 'self_pin';
  // A ref can be read right after the exchange, without waiting for a render.
  const granted = useRef<ApprovalGrant | null>(null);

  const exchange: PinExchange = async (userId, pin) => {
    try {
      const grant = await exchangeApprovalPin({
        userId,
        pin,
        outletId,
        capability,
        orderItemId,
        actorUserId: actor.userId,
        line,
      });
      granted.current = grant;
      return { userId: grant.userId, token: grant.token ?? '', offlineAuthored: !grant.online };
    } catch (failure) {
      // Only for one's own PIN can the text plainly say that it is wrong; an approver's refusal
      // goes through the general translation.
      const isWrong = isOwn && apiErrorCode(failure) === 'manager_pin_rejected';
      const text = isWrong ? t('error.code.wrongPin') : translateApiError(failure, t, PIN_REFUSED_KEY);
      // The message is already translated for display, and the cause keeps the original failure.
      throw new Error(text, { cause: failure });
    }
  };

  // The actor is listed although the list is hidden: ManagerPinBlock turns its keys off when there
  // are no managers.
  const managers = isOwn
    ? [{ ...actor, role: staffRoleFromServer('') }]
    : props.approvers.map((approver) => ({ ...approver, role: staffRoleFromServer(approver.role) }));
  return (
    <ManagerPinSheet
      open={props.open}
      danger
      icon={I.Trash}
      title={t('approval.cancelLineTpl', { name: props.itemName })}
      subtitle={props.reason}
      confirmLabel={t('approval.cancelLine')}
      cancelLabel={t('common.back')}
      noManagersText={t('approval.nobodyMay')}
      managers={managers}
      hideManagers={isOwn}
      outletId={outletId}
      exchange={exchange}
      onCancel={props.onCancel}
      onAccepted={() => granted.current && props.onApproved(granted.current)}
    />
  );
}
