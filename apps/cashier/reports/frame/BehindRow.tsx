/*
 * Opens the full record behind a report row, either a sale or a member. Each sheet supplies a
 * `fetch` and a way to draw the result; `Behind` picks a phone page or a modal, and `Found` loads
 * the record and shows a spinner, the record or a retry. The detail view gets `read` as its
 * `onChanged`, so a change made there loads the record again.
 */
import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { fetchCustomerById } from '../../api/customers/customers';
import { listRecentOrders } from '../../api/transactions/recentOrders';
import { MemberDetail } from '../../customers/book/MemberDetail';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Spinner } from '../../kit/motion/Spinner';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { TxDetail } from '../../transactions/detail/TxDetail';

export interface SaleRef {
  id: string;
  outlet_id: string;
  opened_at: string;
}

/** The bill behind a row, as the list of past sales shows it. */
export function SaleSheet({ sale, onClose }: { sale: SaleRef | null; onClose: () => void }) {
  const t = useT();
  // Depends on the `sale` object itself, so an equal but newly made object loads the bill again.
  // Callers should hand in the same one between renders.
  const fetch = useCallback(async () => {
    if (!sale) return undefined;
    // The bill is found through a window of one millisecond: opened at 10:00:00.000Z, it is looked
    // for up to 10:00:00.001Z. Others may have been opened in the same instant, hence the match by
    // id below.
    const to = new Date(Date.parse(sale.opened_at) + 1).toISOString();
    const found = await listRecentOrders({ outletId: sale.outlet_id, from: sale.opened_at, to });
    return found.find(({ id }) => id === sale.id);
  }, [sale]);
  return (
    <Behind open={sale !== null} title={t('tx.page.title')} onClose={onClose} fetch={fetch}>
      {(order, read) => <TxDetail order={order} onChanged={read} />}
    </Behind>
  );
}

/** The member behind a row, with what can be done about a debt. */
export function MemberSheet({ id, onClose }: { id: string | null; onClose: () => void }) {
  const t = useT();
  const fetch = useCallback(async () => (id ? fetchCustomerById(id) : undefined), [id]);
  return (
    <Behind open={id !== null} title={t('reports.member')} onClose={onClose} fetch={fetch}>
      {(member, read) => <MemberDetail member={member} onChanged={read} />}
    </Behind>
  );
}

interface BehindProps<T> {
  open: boolean;
  title: string;
  onClose: () => void;
  fetch: () => Promise<T | undefined>;
  children: (found: T, read: () => void) => ReactNode;
}

function Behind<T>(props: BehindProps<T>) {
  const isPhone = useIsPhone();
  const { height } = useWindowDimensions();
  const { open, title, onClose } = props;
  // Mounted only while open, so closing drops what was loaded and the next opening starts with the
  // spinner.
  const content = open && <Found {...props} />;
  return isPhone ? (
    <PhonePage open={open} title={title} onClose={onClose}>
      {content}
    </PhonePage>
  ) : (
    <ModalSheet open={open} title={title} onClose={onClose} width={520} scroll={false} padBody={false}>
      <View style={{ height: height * 0.75, flexShrink: 1 }}>{content}</View>
    </ModalSheet>
  );
}

function Found<T>({ fetch, children }: BehindProps<T>) {
  const t = useT();
  // Undefined means still loading, null means that nothing was found or the first load failed, and
  // anything else is the record.
  const [found, setFound] = useState<T | null>();
  const read = useCallback(() => {
    fetch().then(
      (data) => setFound(data ?? null),
      () => setFound((before) => before ?? null),
    );
  }, [fetch]);
  // `read` changes with `fetch`, so another sale or member is loaded without a remount.
  useEffect(read, [read]);
  if (found) return children(found, read);
  return (
    <View style={styles.none}>
      {found === undefined ? (
        <Spinner size={24} />
      ) : (
        <>
          <Text style={styles.text}>{t('load.error')}</Text>
          <GhostButton icon={I.Refresh} onPress={read}>
            {t('load.retry')}
          </GhostButton>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  none: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 },
  text: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
