/*
 * Lays the guests' menu page over the till while tableRun holds a run, and links the two.
 * GuestScreen keeps the view on show and whether the page has frozen. For each view useMejaHost
 * makes a host, which takes the page's messages and sends the till's answers, and useFreshMenu
 * hands it menu changes. A new view object is what restarts the link: the old host is stopped and
 * another made. Exits and page failures go through leaveTable, and clearing the run takes the
 * screen away.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../api/bills/tabs';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useCatalog } from '../catalog/useCatalog';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { AppModal } from '../kit/modal/AppModal';
import { holdGuestModals } from '../kit/modal/guestScreenHolds';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { BookPage, type MenuBookView, showHoldHint } from '../menuBook/BookPage';
import { createMejaHost, type MejaHost } from '../menuBook/createMejaHost';
import { encodeHostMessage, RECV_FN } from '../menuBook/messages';
import { readTillBook } from '../menuBook/readTillBook';
import { allOf } from '../platform/allOf';
import { useStore } from '../platform/createStore';
import { useKeepAwake } from '../platform/keepAwake';
import { lifecycle } from '../platform/lifecycle';
import { mejaHaptic } from '../platform/mejaHaptic';
import type { PageFrameHandle } from '../platform/pageFrameProps';
import { holdIdleLock } from '../session/idleHolds';
import { allowTillChimeWhileGuest } from '../shell/newOrderChime';
import { holdUpdate } from '../shell/update/restPoints';
import { holdShiftGate } from '../shift/shiftGate';
import { readMejaPrefs } from '../tables/mejaPrefs';
import { callFromTable } from './callFromTable';
import { guestBill } from './rounds/guestBill';
import { leaveTable, placeOrder } from './rounds/guestRounds';
import { useMergedBill } from './rounds/useMergedBill';
import { type TableRun, tableRun } from './run';

/** Covers everything of the till while guests at a table have the device. */
export function TableMode() {
  const run = useStore(tableRun);
  // The key gives a run with another start a fresh screen, with nothing left of the last guests.
  // An update that keeps since, such as a new billId, leaves the page and its state alone.
  return run && <GuestScreen key={run.since} run={run} />;
}

function GuestScreen({ run }: { run: TableRun }) {
  const t = useT();
  const toast = useToast();
  const { outletId } = run;
  const page = useRef<PageFrameHandle>(null);
  // The view of the run is only the starting value; after that, reload alone replaces it.
  const [view, setView] = useState(run.view);
  const [isFrozen, setIsFrozen] = useState(false);
  const host = useMejaHost(run, view, page, setIsFrozen);
  useKeepAwake();
  useEffect(() => {
    // Each hold returns the function that ends it. The chime permission joins the same list, so
    // allOf ends everything in one cleanup when the screen goes.
    const ends = [holdGuestModals(), holdIdleLock(), holdUpdate(), holdShiftGate()];
    if (readMejaPrefs(outletId).tillSound) ends.push(allowTillChimeWhileGuest());
    return allOf(ends);
  }, [outletId]);

  /** A new page, on which nobody has chosen anything. */
  const reload = () => {
    // Leaves out the draft and keeps the rest of the order, so what the guests hadn't sent is gone
    // after a reload. It needs view.order to be set, since taking undefined apart would throw.
    const { draft: _, ...order } = view.order!;
    setIsFrozen(false);
    // It has to hear anew what has changed on the menu.
    setView({ ...view, data: { ...view.data }, order });
  };
  return (
    <AppModal visible guestScreen label={view.data.name} onRequestClose={() => showHoldHint(page.current)}>
      <BookPage
        view={view}
        page={page}
        onMessage={(data) => host.current?.onRuntimeMessage(data)}
        onFailure={(error) => {
          console.warn('table mode: the guests’ page has failed', error);
          toast.show(t('meja.start.failed'), { tone: 'warn', wrap: true });
          void leaveTable();
        }}
      />
      {isFrozen && <Frozen onReload={reload} onExit={() => void leaveTable()} />}
    </AppModal>
  );
}

/** Connects the page to the till, for as long as that page stands. */
function useMejaHost(
  run: TableRun,
  view: MenuBookView,
  page: React.RefObject<PageFrameHandle | null>,
  onFrozen: (isFrozen: boolean) => void,
) {
  const host = useRef<MejaHost>(null);
  const isOnline = useOnlineStatus() === 'online';
  const bills = useActiveTabs(run.outletId);
  useMergedBill(run, bills);
  // Lets the effect below read the current connection without depending on it; as a dependency,
  // each change of connection would tear down the host.
  const tellOnline = useEffectEvent((made: MejaHost) => made.setOnline(isOnline));

  // biome-ignore lint/correctness/useExhaustiveDependencies: each page has a host of its own
  useEffect(() => {
    const made = createMejaHost({
      // The frame is looked up at each send, so a message goes to the page that stands now, and
      // nowhere if there is none.
      send: (message) => page.current?.call(RECV_FN, encodeHostMessage(message)),
      onFrozen,
      actions: () => ({
        placeOrder,
        callWaiter: (reason) => callFromTable(run, reason),
        // The effect runs only for a new view, so the run it has caught may be older than the
        // bill. The store has the current one; the caught run serves only when the store is
        // already empty.
        tableBill: () => guestBill(tableRun.get() ?? run),
        onExit: (exit) => void leaveTable(exit),
        onHaptic: mejaHaptic,
      }),
    });
    host.current = made;
    made.start();
    // The effect on isOnline runs at mount and when the connection changes. A host made by a
    // reload in between would hear nothing from it, so it is told here.
    tellOnline(made);
    const ends = [
      lifecycle.onForeground(() => made.setVisible(true)),
      lifecycle.onBackground(() => made.setVisible(false)),
    ];
    // The listeners end before the host stops, so a change of visibility can't reach a stopped
    // host.
    return () => {
      allOf(ends)();
      made.stop();
    };
  }, [view]);
  // Stands after the effect that makes the host: effects of one component run in order, so at
  // mount host.current is already filled.
  useEffect(() => host.current?.setOnline(isOnline), [isOnline]);
  useFreshMenu(host, view);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what stands on their bill has changed
  useEffect(() => void host.current?.refreshOrders(), [bills, run.billId]);
  return host;
}

const MENU_MS = 60_000;

/** The tablet may lie on the table all evening: prices change, dishes run out, and lunch begins. */
function useFreshMenu(host: React.RefObject<MejaHost | null>, { data }: MenuBookView): void {
  const { itemsById } = useCatalog();
  const outlet = useTillOutlet();
  // The text is the menu that the page is known to have, as JSON; data tells which view it belongs
  // to.
  const shown = useRef({ data, text: '' });
  // biome-ignore lint/correctness/useExhaustiveDependencies: what it is read from has changed
  useEffect(() => {
    let isOver = false;
    // A reload copies data, so the identity differs and the text goes back to what the new page
    // starts with. Say the page began with menu A and was later sent B: after a reload it shows A
    // again, and only with A as the text does the next read find B different and send it.
    if (shown.current.data !== data || !shown.current.text) {
      shown.current = { data, text: JSON.stringify(data) };
    }
    const read = async () => {
      // A failed read gives null and is skipped below, so the guests keep the menu they have until
      // a later read succeeds.
      const now = await readTillBook({ withOrder: true }).catch(() => null);
      const text = JSON.stringify(now);
      // Every read makes new objects, so the texts are compared, and an unchanged menu isn't sent.
      // isOver stops a read that was still under way when the effect ended from reaching the host
      // of the next page.
      if (isOver || !now || text === shown.current.text) return;
      shown.current.text = text;
      host.current?.setMenu(now);
    };
    // Reads at once and then every minute. A change of catalog or outlet runs the effect anew, so
    // it needn't wait for the timer, which is there for what changes by the clock alone.
    void read();
    const timer = setInterval(read, MENU_MS);
    return () => {
      isOver = true;
      clearInterval(timer);
    };
  }, [data, itemsById, outlet]);
}

/** The guests' page answers nothing any more. */
function Frozen({ onReload, onExit }: { onReload: () => void; onExit: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // Fills the whole modal above the dead page, so its buttons work without any answer from that
  // page.
  return (
    <View role="alert" style={[StyleSheet.absoluteFill, styles.frozen, { backgroundColor: theme.surface }]}>
      <Text style={styles.text}>{t('meja.shell.frozen')}</Text>
      <PrimaryCta label={t('meja.shell.reload')} onPress={onReload} style={styles.button} />
      <GhostButton onPress={onExit} style={styles.button}>
        {t('meja.shell.exit')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  frozen: { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  text: { paddingBottom: 12, fontSize: 20, lineHeight: 28, fontWeight: '700', textAlign: 'center' },
  button: { width: 280 },
});
