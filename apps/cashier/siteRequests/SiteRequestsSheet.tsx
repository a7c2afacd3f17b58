import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onSiteRequestBooked } from '../booking/desk';
import { useT } from '../i18n/I18nProvider';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { Press } from '../kit/Press';
import { MutedText, SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { onNotificationOpened } from '../shell/notices/notifications';
import { useMinuteNow } from '../sync/useMinuteNow';
import { AnsweredRow } from './AnsweredRow';
import { DeclineForm } from './DeclineForm';
import { PausedSwitch } from './PausedSwitch';
import { RequestCard } from './RequestCard';
import { isFood } from './replies';
import { hasLapsed, sortFoodByExpiry } from './requestOrder';
import { closeSiteRequestsSheet, openSiteRequestsSheet, useIsSiteSheetOpen } from './sheet';
import { noteReservedRequest, onRecoveredSiteOrder, useSiteRequests } from './siteRequestStore';
import { WaitingRow } from './WaitingRow';

const TICK_MS = 10_000;

/** Answers guests of the outlet's page. Stands beside the shells, which change when a tablet turns. */
export function SiteRequestsSheet() {
  const t = useT();
  const toast = useToast();
  const isOpen = useIsSiteSheetOpen();
  useEffect(
    () =>
      onNotificationOpened(({ type }) => {
        if (type === 'open_site_requests') openSiteRequestsSheet();
      }),
    [],
  );
  useEffect(
    () =>
      onRecoveredSiteOrder(({ order_number: no }) =>
        toast.show(t('siteRequests.acceptedTpl', { no }), { tone: 'success', ms: 5000 }),
      ),
    [t, toast],
  );
  useEffect(
    () =>
      onSiteRequestBooked(({ siteRequestId, reservedFor }) => {
        if (!noteReservedRequest(siteRequestId, reservedFor)) return;
        // The guests wait for a word.
        openSiteRequestsSheet();
      }),
    [],
  );
  // Whoever leaves the till leaves this, too.
  useEffect(() => closeSiteRequestsSheet, []);
  return isOpen ? <OpenSheet /> : null;
}

function OpenSheet() {
  const t = useT();
  const theme = useThemeOnly();
  const { open, waiting, answers } = useSiteRequests();
  const now = useMinuteNow(true, TICK_MS);
  /** Those that are declined together; null while each is answered by itself. */
  const [picked, setPicked] = useState<ReadonlySet<string> | null>(null);
  const sorted = sortFoodByExpiry(open, now);
  const chosen = sorted.filter(({ id }) => picked?.has(id));
  // Accepted food waits above, until it is fetched.
  const answered = answers.filter(({ outcome, request }) => outcome === 'declined' || !isFood(request));
  const canPick = sorted.filter((request) => !hasLapsed(request, now)).length > 1;
  // An answered card makes room for the next one, whose buttons lie where its own were.
  const isSeen = useIsSeen(sorted.map(({ id }) => id).join(), true);
  const toggle = ({ id }: SiteRequest) => {
    const next = new Set(picked);
    if (!next.delete(id)) next.add(id);
    setPicked(next);
  };
  return (
    <ModalSheet
      width={560}
      title={t('siteRequests.sheet.title')}
      headerRight={<PausedSwitch />}
      onClose={closeSiteRequestsSheet}
      footer={
        picked && (
          <View style={styles.bulk}>
            <DeclineForm requests={chosen} onCancel={() => setPicked(null)} />
          </View>
        )
      }
    >
      {sorted.length === 0 && <Empty isQuiet={waiting.length + answered.length > 0} />}
      {sorted.map((request) => (
        <RequestCard
          key={request.id}
          request={request}
          now={now}
          isSeen={isSeen}
          isPicked={picked?.has(request.id)}
          onPick={picked ? () => toggle(request) : undefined}
        />
      ))}
      {canPick && !picked && (
        <Press onPress={() => setPicked(new Set())} style={styles.pick}>
          <Text style={[styles.pickText, { color: theme.brandText }]}>{t('siteRequests.pickSeveral')}</Text>
        </Press>
      )}
      {waiting.length > 0 && <Title>{t('siteRequests.waiting')}</Title>}
      {waiting.map((request) => (
        <WaitingRow key={request.id} request={request} now={now} />
      ))}
      {answered.length > 0 && <Title>{t('siteRequests.answered')}</Title>}
      {answered.map((answer) => (
        <AnsweredRow key={answer.request.id} {...answer} />
      ))}
    </ModalSheet>
  );
}

function Title({ children }: { children: string }) {
  return (
    <SubText role="heading" style={styles.title}>
      {children}
    </SubText>
  );
}

function Empty({ isQuiet }: { isQuiet: boolean }) {
  const t = useT();
  return <MutedText style={[styles.empty, !isQuiet && styles.alone]}>{t('siteRequests.empty')}</MutedText>;
}

const styles = StyleSheet.create({
  bulk: { flex: 1 },
  pick: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center', marginTop: 4 },
  pickText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  title: { marginTop: 12, marginBottom: 4, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  empty: { fontSize: 15, lineHeight: 21 },
  alone: { paddingVertical: 40, textAlign: 'center' },
});
