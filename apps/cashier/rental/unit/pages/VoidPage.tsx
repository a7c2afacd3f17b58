/*
 * Voids the time of a whole session, or of one player when the draft names one. The reason and its
 * text are checked once in `isReady`, and both ways out depend on it: `go` posts the void itself,
 * while `question` builds the matching request for `AskOwner`. The two must stay in step, as they
 * describe the same void.
 */
import type { RentalVoidReason } from '@meradin/wire/rental/rentalCorrections';
import { StyleSheet } from 'react-native';
import { postRentalPlayerVoid, postRentalVoid } from '../../../api/rental/rentalCorrections';
import { useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { TextField } from '../../../kit/form/TextField';
import { Note } from '../../../kit/settings/Note';
import { MutedText } from '../../../kit/text/Text';
import { hasPaidTime } from '../../session/rentalWrites';
import { AskOwner } from '../AskOwner';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame } from '../PageFrame';
import { getUnitPageEventId, usePageDraft } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { PickedPlayer, UnitPageProps } from './unitContext';

/**
 * Also the order on the screen. `other` is the one reason that needs a typed text.
 */
const REASONS: RentalVoidReason[] = ['left_at_once', 'wrong_entry', 'broken', 'test', 'other'];

/** Nobody pays for the time, or for that of one player, and somebody answers for that. */
export function VoidPage({ outletId, tableId, code, session }: UnitPageProps) {
  const t = useT();
  // With `player` null the whole session is voided; that choice also decides the title, the
  // endpoint and the kind of question.
  const [{ reason, text, player }, change] = usePageDraft<{
    reason: RentalVoidReason | null;
    text: string;
    player: PickedPlayer | null;
  }>({ reason: null, text: '', player: null });
  const whose = player ? `${code}, ${player.label}` : code;
  const { error, isBusy, run } = useCorrection(outletId);
  // For one player, only that player counts, whatever their status. For the whole session it is
  // anyone still playing. Either way they need at least one ticket and time that is paid.
  const hasPaid = session.players.some(
    (each) =>
      (player ? each.id === player.id : each.status === 'playing') &&
      each.ticket_count > 0 &&
      hasPaidTime(session, each),
  );
  // Spaces alone do not count as a text for `other`.
  const isReady = reason !== null && (reason !== 'other' || text.trim() !== '');
  // Text typed under `other` stays in the draft but is ignored once another reason is picked; the
  // translated name of that reason is sent instead.
  const why = reason === 'other' ? text.trim() : reason ? t(`rental.do.void.${reason}`) : '';
  const go = () => {
    if (!reason || !isReady) return;
    // The two endpoints name their fields differently: for a player the code goes in `reason` and
    // the words in `reason_text`, for a session the code goes in `reason_code` and the words in
    // `reason`.
    void run(
      'rental.session.void',
      `${t('rental.do.void.goTpl', { code: whose })} · ${why}`,
      (client_event_id, request) =>
        player
          ? postRentalPlayerVoid(
              session.id,
              player.id,
              { client_event_id, reason, reason_text: why },
              request,
            )
          : postRentalVoid(session.id, { client_event_id, reason_code: reason, reason: why }, request),
      t('rental.do.void.toastTpl', { code: whose }),
    );
  };
  // Called on each render, so the question follows the draft. It is null until the reason is
  // complete, and its field names differ between player and session just as in `go`.
  const question = () => {
    if (!reason || !isReady) return null;
    const client_event_id = getUnitPageEventId();
    return player
      ? { void_player: { client_event_id, player_id: player.id, reason, reason_text: why } }
      : { void: { client_event_id, reason_code: reason, reason: why } };
  };
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      from={player ? undefined : 'more'}
      title={player ? t('rental.player.voidTpl', { name: player.label }) : t('rental.do.void')}
      error={error}
      footer={
        <PrimaryCta
          testID="void-go"
          tone="danger"
          label={t('rental.do.void.goTpl', { code: player?.label ?? code })}
          disabled={!isReady}
          busy={isBusy}
          onPress={go}
        />
      }
    >
      <MutedText style={styles.sub}>{t('rental.do.void.sub')}</MutedText>
      {player && !hasPaid && <MutedText style={styles.sub}>{t('rental.player.voidSub')}</MutedText>}
      {hasPaid && <Note tone="gold">{t('rental.do.void.paid')}</Note>}
      {REASONS.map((each) => (
        <ChoiceRow
          key={each}
          title={t(`rental.do.void.${each}`)}
          selected={reason === each}
          onPress={() => change({ reason: each })}
        />
      ))}
      {reason === 'other' && (
        <TextField
          value={text}
          onChangeText={(next) => change({ text: next })}
          placeholder={t('rental.do.void.other')}
          accessibilityLabel={t('rental.do.void.other')}
          maxLength={100}
          returnKeyType="done"
        />
      )}
      <AskOwner
        session={session}
        right="rental.session.void"
        kind={player ? 'void_player' : 'void'}
        playerId={player?.id}
        ask={question()}
      />
    </PageFrame>
  );
}

const styles = StyleSheet.create({ sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' } });
