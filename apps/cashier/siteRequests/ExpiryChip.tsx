/*
 * Turns the time left before a request expires into a pill whose tone sharpens as the end nears,
 * or into plain text once it is over.
 */
import type { SiteRequest } from '@meradin/wire/guests/siteRequests';
import { StyleSheet } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Pill } from '../kit/settings/Pill';
import { MutedText } from '../kit/text/Text';
import { clockOf } from './replies';
import { expiryMs, SOON_MS, URGENT_MS } from './requestOrder';

/** How long the guest still waits for an answer. */
export function ExpiryChip({ request, now }: { request: SiteRequest; now: number }) {
  const t = useT();
  const locale = useLocale();
  const left = expiryMs(request) - now;
  // A request without a usable expiry gets no chip; reading `expires_at!` below leans on this.
  if (!Number.isFinite(left)) return null;
  if (left <= 0) {
    return <MutedText style={styles.over}>{t('siteRequests.expired')}</MutedText>;
  }
  // Rounded down: 90 seconds give 1, while 59 give 0 and so the text for under a minute.
  const n = Math.floor(left / 60_000);
  const time = clockOf(request, request.expires_at!, locale);
  return (
    <Pill icon={I.Clock} size="md" tone={left < URGENT_MS ? 'danger' : left < SOON_MS ? 'gold' : undefined}>
      {n < 1 ? t('siteRequests.expiryUnderMinute', { time }) : t('siteRequests.expiry', { n, time })}
    </Pill>
  );
}

const styles = StyleSheet.create({ over: { fontSize: 13, lineHeight: 22, fontWeight: '600' } });
