import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { AskRentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { askRentalApproval, cancelRentalApproval } from '../../api/rental/rentalCorrections';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { useRights } from '../../session/permissions/useCan';
import { dropQuestion, followQuestion } from './ownersAnswers';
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
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState('');

  const tell = useEffectEvent(({ isYes, text }: { isYes: boolean; text: string }) => {
    change({ approvalId: null });
    if (!isYes) return setError(text);
    toast.show(text, { tone: 'success' });
    closeUnitPage();
  });
  const { outlet_id, table_id } = session;
  useEffect(() => {
    if (!approvalId) return undefined;
    return followQuestion({ id: approvalId, session: { outlet_id, table_id } }, (answer) => tell(answer));
  }, [approvalId, outlet_id, table_id]);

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
                dropQuestion(approvalId);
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
