/*
 * Lists the codes of an outlet under two tabs, prints the signs of all tables in one go, and opens
 * a single code in its own sheet. `list` holds the last answer of the server and feeds both tabs,
 * while the rows of the tables come from the `tables` prop, so a table without a code is listed
 * too. `shown` decides what is rendered: null gives the list, a table gives `TableCode`, a
 * waiter's code gives `CodeSheet`. Coming back from either reads the list again, because the code
 * may have been made, replaced or switched off there.
 */
import type { QrCode, QrCodeList } from '@meradin/wire/tables/qrCodes';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { DisplayError } from '../../api/http/apiError';
import { apiUrl, opensForGuests } from '../../api/http/serverAddress';
import { createQRCodeFor, fetchQRCodes } from '../../api/tables/qrCodes';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { secureUuidV4 } from '../../platform/random';
import type { BoardActionProps } from '../actions/actions';
import { compareTableCode } from '../areas/tableCodes';
import { tableStatusTone } from '../states/statusLook';
import { CodeSheet } from './CodeSheet';
import { menuAddress } from './menuAddress';
import { NewWaiterCode } from './NewWaiterCode';
import { TableCode } from './TableCode';
import { type PrintedSign, usePrintSigns } from './usePrintSigns';

/** All codes of the outlet: those that stand on tables, and those that waiters carry along. */
export function CodesSheet({ outletId, tables, onClose }: BoardActionProps) {
  const t = useT();
  const printSigns = usePrintSigns();
  const [tab, open] = useState<'tables' | 'waiters'>('tables');
  // Null until the first read succeeds. A later failed read keeps the old rows and shows the
  // problem above them, so the retry button is there only while nothing has been loaded.
  const [list, setList] = useState<QrCodeList | null>(null);
  // `read` reports through `setError` and not through `attempt`, so loading the list does not make
  // the print button busy.
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'qrTables.failed' });
  const [shown, show] = useState<FloorTable | QrCode | null>(null);
  // `filter` returns a new array, so the sort does not reorder the `tables` of the parent.
  const standing = tables
    .filter(({ archived_at }) => !archived_at)
    .sort((one, other) => compareTableCode(one, other));
  const waiters = list?.codes.filter(({ mode }) => mode === 'waiter') ?? [];

  // The effect below depends on this callback, so its identity must stay stable: if it changed on
  // each render, each answer would start another read.
  const read = useCallback(async () => {
    setError('');
    try {
      setList(await fetchQRCodes(outletId));
    } catch (error) {
      setError(error);
    }
  }, [outletId, setError]);
  useEffect(() => void read(), [read]);

  // Makes the missing codes, then prints all signs as one batch. `printSigns` comes after the
  // loop, so a failure at the fifth of eight tables prints nothing. The four codes before it stay
  // made and are found as `known` on the next press.
  const printAll = async () => {
    const isPrinted = await attempt(async () => {
      // Fetches again and does not use `list`, which may be null or older than a code made on
      // another till.
      const { codes, menu_url } = await fetchQRCodes(outletId);
      const bases = [menu_url, `${apiUrl()}/m/qr`];
      // The reach depends on the bases alone, so an empty token is enough to ask. Asking before
      // the loop means no codes are made for signs that guests could not open.
      if (!opensForGuests(menuAddress('', bases).reach)) throw new DisplayError(t('reach.noCode'));
      const signs: PrintedSign[] = [];
      for (const table of standing) {
        // A table has one code, however often somebody asks for it.
        const known = codes.find(({ table_id }) => table_id === table.id);
        // One request at a time, in the order of `standing`, which is also the order of the
        // printed signs.
        const { token } = known ?? (await createQRCodeFor(secureUuidV4(), table));
        const name = t('sellCart.tableTpl', { code: table.code });
        signs.push({ name, url: menuAddress(token, bases).url });
      }
      printSigns(signs);
    });
    // It would take the reason of a failure away.
    if (isPrinted) void read();
  };
  // This component stays mounted while a code is open, so the chosen tab and the old list are
  // there at once and the read only refreshes them.
  const back = () => {
    show(null);
    void read();
  };

  // Only codes have a `token`, which tells them from tables here. If `FloorTable` ever got a field
  // of that name, a tap on a table would open the waiter branch. No `create` is passed, so
  // switching off closes the sheet. These returns must stay below the hooks, which have to run on
  // every render.
  if (shown && 'token' in shown) {
    return (
      <CodeSheet
        outletId={outletId}
        name={shown.label ?? ''}
        find={(codes) => codes.find(({ mode, label }) => mode === 'waiter' && label === shown.label)}
        onClose={back}
      />
    );
  }
  // `TableCode` does pass a `create`, so a table without a code can get one there.
  if (shown) return <TableCode table={shown} onClose={back} />;
  return (
    <ModalSheet
      title={t('qrTables.all')}
      width={560}
      onClose={onClose}
      footer={
        tab === 'tables' && (
          <PrimaryCta
            label={t('qrTables.printAllTpl', { n: standing.length })}
            busy={busy}
            disabled={standing.length === 0}
            onPress={() => void printAll()}
            style={{ flex: 1 }}
          />
        )
      }
    >
      <SegmentedTabs
        fullWidth
        segments={[
          { id: 'tables', label: t('qrTables.tabTables') },
          { id: 'waiters', label: t('qrTables.tabWaiters') },
        ]}
        value={tab}
        onChange={open}
      />
      <SubText style={styles.about}>
        {t(tab === 'tables' ? 'qrTables.allAbout' : 'qrTables.waitersAbout')}
      </SubText>
      <ProblemText style={styles.about}>{problem}</ProblemText>
      {tab === 'waiters' && list && (
        <NewWaiterCode
          outletId={outletId}
          onMade={(code) => {
            // Showing the code replaces the list and this form, but the read goes on, and its
            // answer lands in the state of this component.
            void read();
            show(code);
          }}
        />
      )}
      {!list && !problem && <SkeletonRows rows={5} height={64} />}
      {!list && problem && <GhostButton onPress={() => void read()}>{t('common.retry')}</GhostButton>}
      {list &&
        tab === 'tables' &&
        standing.map((table, at) => (
          <Row
            key={table.id}
            isFirst={at === 0}
            name={t('sellCart.tableTpl', { code: table.code })}
            isActive={list.codes.some(({ table_id }) => table_id === table.id)}
            onPress={() => show(table)}
          />
        ))}
      {list &&
        tab === 'waiters' &&
        waiters.map((code, at) => (
          <Row key={code.id} isFirst={at === 0} name={code.label ?? ''} onPress={() => show(code)} />
        ))}
    </ModalSheet>
  );
}

/**
 * One line of either tab. Its spoken label joins the name and the active mark and drops what is
 * not set, so "Meja 6" without a code is read as "Meja 6" with no trailing comma. Waiters' rows
 * pass no `isActive` and show no mark.
 */
function Row(props: { name: string; isFirst: boolean; isActive?: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { name, isActive } = props;
  // Borrows the colours of a board status for the active mark, so a change to that status look
  // shows here as well.
  const tone = tableStatusTone('kosong', theme.dark);
  return (
    <Press
      label={[name, isActive && t('qrTables.active')].filter(Boolean).join(', ')}
      onPress={props.onPress}
      style={[styles.row, !props.isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}
    >
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {isActive && <StatusLabel label={t('qrTables.active')} dot={tone.dot} color={tone.word} />}
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  about: { paddingVertical: 12, fontSize: 15, lineHeight: 21 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
});
