import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPairing } from '../api/device/pairing';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { noticeMargins, SP } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { usePrintJobs } from '../printer/queue';
import { FailedTicketSheet } from './FailedTicketSheet';
import { failedKitchenTickets, ticketShortName } from './failedTickets';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.xs, marginBottom: SP.xs };
const NAMED = 3;

/** Tells of dishes that no cook knows of, because their tickets never reached paper. */
export function KitchenPrintFailedBanner({ inset }: { inset?: string }) {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesRose;
  const tickets = failedKitchenTickets(usePrintJobs(), getPairing()?.tenantId);
  const [isOpen, setOpen] = useState(false);
  const [oldest] = tickets;
  // With the last ticket the sheet has nothing to show any more, and must not open by itself for the next.
  if (!oldest && isOpen) setOpen(false);
  if (!oldest) return null;

  const more = tickets.length - NAMED;
  const names = [...tickets.slice(0, NAMED).map(ticketShortName), ...(more > 0 ? [`+${more}`] : [])];
  return (
    <View role="alert" style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, OWN_MARGINS)]}>
      <I.AlertTri size={20} color={fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: fg }]}>
          {t('kitchenPrintFailed.bannerTpl', { n: tickets.length })}
        </Text>
        <Text numberOfLines={1} style={[styles.names, { color: fg }]}>
          {names.join(' · ')}
        </Text>
      </View>
      <Press onPress={() => setOpen(true)} style={[styles.open, { borderColor: fg }]}>
        <Text style={[styles.openText, { color: fg }]}>{t('kitchenPrintFailed.open')}</Text>
      </Press>
      <FailedTicketSheet
        open={isOpen}
        ticket={oldest}
        count={tickets.length}
        onClose={() => setOpen(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 14,
    paddingVertical: 8,
    paddingLeft: 14,
    paddingRight: 8,
  },
  texts: { flex: 1 },
  title: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  names: { fontSize: 13, lineHeight: 18 },
  open: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 12,
    borderWidth: 1.5,
  },
  openText: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
