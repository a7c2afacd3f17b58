import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { ApiError } from '../../api/http/apiError';
import { translateApiError } from '../../api/http/translateApiError';
import { type StoppedVisit, settleStopped, useStoppedVisit } from '../../api/preorder/stoppedVisits';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { GoldNoticeBanner } from '../../sync/GoldNoticeBanner';
import { type Ordered, order } from './sendVisit';

/** Somebody has paid for a part of what they wanted: the rest was refused, and nobody has decided about it yet. */
export function StoppedNotice({ inset }: { inset?: string }) {
  const t = useT();
  const visit = useStoppedVisit(getActiveTenant());
  const [isOpen, open] = useState(false);
  if (!visit) return null;
  const goods = visit.left.map(({ title }) => title).join(', ');
  return (
    <>
      <GoldNoticeBanner
        label={t('preorderStopped.title', { name: visit.customerName })}
        body={goods}
        onPress={() => open(true)}
        {...(inset && { inset })}
      />
      {isOpen && <StoppedSheet visit={visit} goods={goods} onClose={() => open(false)} />}
    </>
  );
}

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
  const why = (error: unknown) => translateApiError(error, t, 'titipanHandover.failed');
  const [reason, say] = useState(() => why(new ApiError(visit.why, 422, { error: visit.why })));
  const [isBusy, setBusy] = useState(false);
  const again = useOneAtATime(async () => {
    setBusy(true);
    try {
      const outcomes: Ordered[] = [];
      for (const stopped of visit.left) outcomes.push(await order(stopped, false, false));
      const left = visit.left.filter((_, at) => !outcomes[at]!.row);
      settleStopped(visit, left);
      if (left.length > 0) return say(why(outcomes.find(({ refused }) => refused)?.refused));
      toast.show(t('preorderStopped.done', { name }), { tone: 'success', wrap: true });
      onClose();
    } catch (error) {
      say(why(error));
    } finally {
      setBusy(false);
    }
  });
  const leave = () => {
    settleStopped(visit);
    onClose();
  };
  return (
    <ModalSheet
      open
      icon={I.AlertTri}
      iconTone="gold"
      title={t('preorderStopped.title', { name })}
      subtitle={goods}
      subtitleLines={3}
      {...(!isBusy && { onClose })}
      footer={
        <>
          <GhostButton tone="danger" disabled={isBusy} onPress={leave}>
            {t('preorderStopped.leave')}
          </GhostButton>
          <PrimaryCta label={t('preorderStopped.again')} busy={isBusy} onPress={again} style={styles.again} />
        </>
      }
    >
      <Text style={styles.text}>{reason}</Text>
      <Text style={styles.text}>{t('preorderStopped.money')}</Text>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  again: { flex: 1 },
  text: { marginBottom: 8, fontSize: 15, lineHeight: 21 },
});
