import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { elapsedMins } from '../../kit/format/orderAge';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { noticeMargins, SP } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { LatePrintSheet } from './LatePrintSheet';
import { useFailedHere, useOverduePrints } from './overduePrints';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.xs, marginBottom: SP.xs };
const NAMED = 3;

/** Tells of tickets that the kitchen's device hasn't printed, and that this till won't print by itself. */
export function LatePrintsBanner({ inset }: { inset?: string }) {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGold;
  const jobs = useOverduePrints();
  const failed = useFailedHere();
  const [isOpen, setOpen] = useState(false);
  const [oldest] = jobs;
  if (!oldest && isOpen) setOpen(false);
  if (!oldest) return null;

  const now = clockNow();
  const names = jobs
    .slice(0, NAMED)
    .map(({ order_number, created_at }) =>
      t('kitchenPrint.lateTpl', { number: order_number, m: elapsedMins(created_at, now) }),
    );
  const more = jobs.length - NAMED;
  const hint = !canPrintKitchenTickets()
    ? 'kitchenPrint.hint.noPrinter'
    : jobs.some(({ id }) => failed.includes(id))
      ? 'kitchenPrint.hint.bothFailed'
      : 'kitchenPrint.hint.stale';
  return (
    <View role="alert" style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, OWN_MARGINS)]}>
      <I.Print size={20} color={fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: fg }]}>{t('kitchenPrint.bannerTpl', { n: jobs.length })}</Text>
        <Text numberOfLines={2} style={[styles.names, { color: fg }]}>
          {`${[...names, ...(more > 0 ? [`+${more}`] : [])].join(' · ')}. ${t(hint)}`}
        </Text>
      </View>
      <Press onPress={() => setOpen(true)} style={[styles.open, { borderColor: fg }]}>
        <Text style={[styles.title, { color: fg }]}>{t('kitchenPrintFailed.open')}</Text>
      </Press>
      {isOpen && (
        <LatePrintSheet key={oldest.id} job={oldest} count={jobs.length} onClose={() => setOpen(false)} />
      )}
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
});
