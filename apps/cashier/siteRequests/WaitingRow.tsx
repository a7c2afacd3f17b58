import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { useRef, useState } from 'react';
import { Linking, StyleSheet, View } from 'react-native';
import { fetchActiveTab } from '../api/bills/tabsCache';
import { noteSiteNoShow } from '../api/guests/siteRequests';
import { resumeTab } from '../bills/resumeTab';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { Pill } from '../kit/settings/Pill';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { secureUuidV4 } from '../platform/random';
import { useGuarded } from '../session/approval/useGuarded';
import { openView } from '../shell/currentView';
import { pickupOf, prettyPhone, siteRequestWhatsApp } from './replies';
import { siteFoodReadyMs } from './requestOrder';
import { closeSiteRequestsSheet } from './sheet';
import { dropWaiting } from './siteRequestStore';
import { useOrderedName } from './useOrderedName';

/** An accepted order until its guest has come and paid. */
export function WaitingRow({ request, now }: { request: SiteRequest; now: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const nameOf = useOrderedName();
  const locale = useLocale();
  const toast = useToast();
  const { contact_name: name, order_number, order_id, lines = [], quote_total_minor: total } = request;
  const noShow = useGuarded('sales.void.open', {
    subtitle: [name, total !== undefined && fmtIDR(total)].filter(Boolean).join(' · '),
    requireOnline: true,
  });
  const [isSure, setSure] = useState(false);
  const { busy, attempt } = useAttempt({ inToast: { tone: 'warn', wrap: true, ms: 7000 } });
  /** Stays until the server has answered. */
  const event = useRef(secureUuidV4());
  const link = siteRequestWhatsApp(request, { outcome: 'accepted', orderNumber: order_number });
  const isDue = siteFoodReadyMs(request) <= now;

  const pay = () =>
    attempt(async () => {
      const bill = order_id && (await fetchActiveTab(order_id));
      if (!bill) return dropWaiting(request.id);
      if (resumeTab(bill)) toast.show(t('till.putAside'));
      openView('kasir');
      closeSiteRequestsSheet();
    });
  const giveUp = () =>
    attempt(() =>
      noShow.run(async (approval) => {
        await noteSiteNoShow(request.id, { eventId: event.current, approval: approval?.token });
        dropWaiting(request.id);
        toast.show(t('siteRequests.noShowDone'), { tone: 'success' });
      }),
    );

  const about = [
    lines.map((line) => `${line.quantity}× ${nameOf(line)}`).join(' · '),
    [total !== undefined && fmtIDR(total), prettyPhone(request.contact_phone)].filter(Boolean).join(' · '),
  ];
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.head}>
        {order_number && <Pill tone="success">{order_number}</Pill>}
        <Text numberOfLines={1} style={styles.name}>
          {name} · {pickupOf(request, locale)}
        </Text>
      </View>
      {about.filter(Boolean).map((text) => (
        <MutedText key={text} numberOfLines={2} style={styles.about}>
          {text}
        </MutedText>
      ))}
      {isSure && (
        <Text style={[styles.about, { color: theme.tonesRose.fg }]}>{t('siteRequests.noShowHint')}</Text>
      )}
      <View style={styles.buttons}>
        {isSure ? (
          <>
            {/* Where the first press was, so that a second one by mistake does no harm. */}
            <GhostButton style={styles.button} disabled={busy} onPress={() => setSure(false)}>
              {t('common.back')}
            </GhostButton>
            <GhostButton tone="danger" style={styles.button} disabled={busy} onPress={() => void giveUp()}>
              {t('siteRequests.noShowSure')}
            </GhostButton>
          </>
        ) : (
          <>
            {isDue && noShow.isOffered && (
              <GhostButton style={styles.button} disabled={busy} onPress={() => setSure(true)}>
                {t('siteRequests.noShow')}
              </GhostButton>
            )}
            {link && (
              <GhostButton
                icon={I.Chat}
                style={styles.button}
                onPress={() => void Linking.openURL(link).catch(() => undefined)}
              >
                {t('siteRequests.reply')}
              </GhostButton>
            )}
            <GhostButton style={styles.button} disabled={busy} onPress={() => void pay()}>
              {t('siteRequests.pay')}
            </GhostButton>
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: 4, paddingVertical: 14, borderBottomWidth: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
  button: { flexGrow: 1 },
});
