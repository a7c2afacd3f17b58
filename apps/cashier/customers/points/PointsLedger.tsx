/*
 * Shows a member's points as a ledger: the balance, notes on worth and pending points, and one row
 * for each entry. The history is fetched for the member's id, and until it arrives the balance
 * handed in by the caller stands in. The correction action appears only if the guard for adjusting
 * points offers it, and is left to the caller to carry out.
 */
import { loyaltyValueFor } from '@meradin/domain/customers/points';
import type { PointsHistory } from '@meradin/wire/customers/points';
import { useEffect, useState } from 'react';
import { fetchPointsHistory } from '../../api/customers/loyalty';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useGuarded } from '../../session/approval/useGuarded';
import { LedgerSheet, ledgerFigure } from '../corrections/LedgerSheet';
import { useLoyaltyProgram } from './usePoints';

interface PointsLedgerProps {
  memberId: string;
  name: string;
  /**
   * What the caller knows already: the figure until the history is there, and also when it can't
   * be loaded.
   */
  points: number;
  when: (at: string) => string;
  /** Something about this member has to be made sure of first. */
  isFixed: boolean;
  onCorrect: (kind: 'points') => void;
  onClose: () => void;
}

/** What earned a member's points, where they went, and which ones are still to come. */
export function PointsLedger({ memberId, name, points, when, ...props }: PointsLedgerProps) {
  const t = useT();
  const program = useLoyaltyProgram();
  const { isOffered } = useGuarded('loyalty.points.adjust');
  // Null while the answer is awaited, 'failed' when it didn't come.
  const [history, setHistory] = useState<PointsHistory | 'failed' | null>(null);
  useEffect(() => {
    // An answer that arrives after closing, or after a change of member, is dropped, so it can't
    // overwrite what belongs to the next one.
    let isOpen = true;
    const show = (next: PointsHistory | 'failed') => isOpen && setHistory(next);
    fetchPointsHistory(memberId).then(show, () => show('failed'));
    return () => {
      isOpen = false;
    };
  }, [memberId]);
  // Waiting and failure both give undefined, which leaves the rows and the pending notes empty.
  const known = history && history !== 'failed' ? history : undefined;
  const value = program ? loyaltyValueFor(points, program.redeem_rate) : 0;
  // An entry of kind 'earned' with −20 points is titled as 'lost'. Its sign is written by hand
  // before the absolute number, so it reads −20 and not −−20; 0 gets a plus.
  return (
    <LedgerSheet
      title={t('points.ofTpl', { name })}
      figure={<Text style={ledgerFigure}>{fmtCount(known?.balance ?? points)}</Text>}
      notes={[
        value > 0 && t('points.worthTpl', { amount: fmtIDR(value) }),
        history === 'failed' && t('points.loadFailed'),
        ...(known?.pending ?? []).map(({ order_number: order, points: n, bon_outstanding_minor: owed }) =>
          t('points.pendingTpl', { n: fmtCount(n), order, amount: fmtIDR(owed) }),
        ),
      ]}
      rows={(known?.entries ?? []).map((entry) => ({
        id: entry.id,
        title: t(`points.kind.${entry.kind === 'earned' && entry.points < 0 ? 'lost' : entry.kind}`),
        sub: [
          entry.order_number,
          when(entry.created_at),
          entry.actor_name,
          entry.approver_name && t('correction.approvedTpl', { name: entry.approver_name }),
          entry.reason,
        ],
        amount: `${entry.points < 0 ? '−' : '+'}${fmtCount(Math.abs(entry.points))}`,
      }))}
      actions={
        isOffered
          ? [
              {
                label: t('points.change'),
                icon: I.Pencil,
                disabled: props.isFixed,
                onPress: () => props.onCorrect('points'),
              },
            ]
          : []
      }
      onClose={props.onClose}
    />
  );
}
