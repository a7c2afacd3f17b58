import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { AskRentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { translateApiError } from '../../api/http/translateApiError';
import type { RentalSession } from '../../api/rental/rentalBoard';
import {
  askRentalApproval,
  cancelRentalApproval,
  fetchRentalApproval,
} from '../../api/rental/rentalCorrections';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { useRights } from '../../session/permissions/useCan';
import { refreshRentalBoard } from '../session/rentalStore';
import { ASK_EVERY_MS, leaveQuestion, takeUpQuestion } from './ownersAnswers';
import { closeUnitPage, usePageDraft } from './unitPage';

/** For cashiers without a manager at hand: the owner gets a link, and the yes carries it out. */
export function AskOwner(props: {
  session: RentalSession;
  right: CapabilityKey;
  /** Null until all is chosen. */
  ask: AskRentalApproval['ask'] | null;
}) {
  const t = useT();
  const toast = useToast();
  const may = useRights();
  const { session, ask } = props;
  const [{ approvalId }, change] = usePageDraft<{ approvalId: string | null }>({ approvalId: null });
  const isOpen = useRef(false);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState('');

  const look = useEffectEvent(async (id: string) => {
    const { status, reason } = await fetchRentalApproval(id);
    if (status === 'pending' || !isOpen.current) return;
    isOpen.current = false;
    change({ approvalId: null });
    if (status === 'approved') {
      toast.show(t('rental.owner.approved'), { tone: 'success' });
      closeUnitPage();
      await Promise.all([refreshRentalBoard(session.outlet_id), refreshActiveTabs(session.outlet_id)]);
    } else if (status !== 'cancelled') {
      setError(reason ? t('rental.owner.rejectedTpl', { reason }) : t(`rental.owner.${status}`));
    }
  });
  useEffect(() => {
    if (!approvalId) return undefined;
    takeUpQuestion(approvalId);
    isOpen.current = true;
    // Without an answer nobody knows, and the next one tells.
    const timer = tickSetInterval(() => void look(approvalId).catch(() => undefined), ASK_EVERY_MS);
    return () => {
      tickClearInterval(timer);
      if (isOpen.current) leaveQuestion({ id: approvalId, session });
      isOpen.current = false;
    };
  }, [approvalId, session]);

  const run = async (work: () => Promise<string | null>) => {
    if (isBusy) return;
    setBusy(true);
    setError('');
    try {
      change({ approvalId: await work() });
    } catch (failure) {
      setError(translateApiError(failure, t, 'rental.actionFailed'));
    } finally {
      setBusy(false);
    }
  };
  if (may(props.right)) return null;
  return (
    <View style={styles.part}>
      {error !== '' && <Note tone="danger">{error}</Note>}
      {approvalId ? (
        <>
          <Note tone="gold">{t('rental.owner.waiting')}</Note>
          <GhostButton
            disabled={isBusy}
            onPress={() =>
              void run(async () => {
                await cancelRentalApproval(approvalId);
                isOpen.current = false;
                return null;
              })
            }
          >
            {t('rental.owner.cancel')}
          </GhostButton>
        </>
      ) : (
        <GhostButton
          testID="ask-owner"
          disabled={isBusy || !ask}
          onPress={() =>
            ask &&
            void run(async () => {
              // The server knows a request that still waits, so a second press is no second message.
              const client_event_id = newClientEventId();
              return (await askRentalApproval({ client_event_id, session_id: session.id, ask })).id;
            })
          }
        >
          {t('rental.owner.ask')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ part: { gap: 8 } });
