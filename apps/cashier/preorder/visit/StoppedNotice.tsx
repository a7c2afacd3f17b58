/*
 * Reminds the till of a visit whose orders were refused in part, and lets somebody decide about
 * them. `StoppedNotice` reads the stopped visit of the active tenant and opens `StoppedSheet` on a
 * press. The sheet either sends the remaining orders again through `order` or gives them up, and
 * both ways report to `settleStopped`.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { ApiError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { type StoppedVisit, settleStopped, useStoppedVisit } from '../../api/preorder/stoppedVisits';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { GoldNotice } from '../../kit/notice/GoldNotice';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { type Ordered, order } from './sendVisit';

/** Somebody has paid for a part of what they wanted: the rest was refused, and nobody has decided about it yet. */
export function StoppedNotice({ inset }: { inset?: string }) {
  const t = useT();
  const visit = useStoppedVisit(getActiveTenant());
  const [isOpen, open] = useState(false);
  // Must stay below the hooks, which have to run in the same order on each render. Notice and
  // sheet both hang on this visit, so they go together once it is gone.
  if (!visit) return null;
  const goods = visit.left.map(({ title }) => title).join(', ');
  return (
    <>
      <GoldNotice
        label={t('preorderStopped.title', { name: visit.customerName })}
        body={goods}
        onPress={() => open(true)}
        inset={inset}
      />
      {isOpen && <StoppedSheet visit={visit} goods={goods} onClose={() => open(false)} />}
    </>
  );
}

/**
 * Wraps the stored reason in an `ApiError` with status 422, so that it is translated like a fresh
 * refusal. While an attempt runs, the sheet gets no `onClose` and the button for leaving is
 * disabled.
 */
function StoppedSheet({
  visit,
  goods,
  onClose,
}: {
  visit: StoppedVisit;
  goods: string;
  onClose: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const name = visit.customerName;
  const { busy, problem, attempt } = useAttempt({ failedKey: 'titipanHandover.failed' });
  /** Why it stopped, until the next try has a reason of its own. */
  const before = translateApiError(
    new ApiError(visit.why, 422, { error: visit.why }),
    t,
    'titipanHandover.failed',
  );
  const again = () =>
    attempt(async () => {
      // Filled one after the other, so each outcome has the index of its order in `visit.left`. An
      // error that isn't a refusal leaves the loop before anything is settled; the next try then
      // sends them all again under the same ids.
      const outcomes: Ordered[] = [];
      for (const stopped of visit.left) outcomes.push(await order(stopped, false, false));
      const left = visit.left.filter((_, at) => !outcomes[at]!.row);
      // Comes before the throw, so that orders which went through are not offered again. Of three
      // with only the second refused, just that one is left.
      settleStopped(visit, left);
      if (left.length > 0) throw outcomes.find(({ refused }) => refused)?.refused ?? new Error('refused');
      toast.show(t('preorderStopped.done', { name }), { tone: 'success', wrap: true });
      onClose();
    });
  // Sends nothing to the server: the visit is settled without a rest.
  const leave = () => {
    settleStopped(visit);
    onClose();
  };
  return (
    <ButtonSheet
      icon={I.AlertTri}
      iconTone="gold"
      title={t('preorderStopped.title', { name })}
      subtitle={goods}
      subtitleLines={3}
      {...(!busy && { onClose })}
      busy={busy}
      beside={
        <GhostButton tone="danger" disabled={busy} onPress={leave}>
          {t('preorderStopped.leave')}
        </GhostButton>
      }
      label={t('preorderStopped.again')}
      onPress={again}
    >
      <Text style={styles.text}>{problem ?? before}</Text>
      <Text style={styles.text}>{t('preorderStopped.money')}</Text>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  text: { marginBottom: 8, fontSize: 15, lineHeight: 21 },
});
