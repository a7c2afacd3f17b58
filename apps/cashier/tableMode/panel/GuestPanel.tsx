/*
 * Shows the settings for what guests may use: a menu book to read, and table mode for ordering at
 * the table. The facts about the outlet are loaded once in Cards and passed down, so both cards
 * judge by the same answers. Each card has its own module switch, which saves to the server, while
 * the rows for look and behaviour change preferences.
 */
import { moduleState } from '@meradin/domain/outlet/moduleState';
import type { OutletModuleKey } from '@meradin/wire/outlet/outletModules';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { putOutletModule } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { outletPayMode } from '../../cart/payMode';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { useToast } from '../../kit/toast/useToast';
import { useOpenBook } from '../../menuBook/openBook';
import { openView } from '../../shell/currentView';
import { useGuestStart } from '../guestNav';
import { type GuestFacts, mejaOffered, tryBlockedKey, useGuestFacts } from './guestFacts';
import { MejaPrefsRows } from './MejaPrefsRows';
import { MenuBookLook } from './MenuBookLook';

/** What the outlet puts into its guests' hands: a book to read, and a tablet to order from. */
export function GuestPanel() {
  const outlet = useTillOutlet();
  // The key makes React build the cards anew for another outlet, so a switch still being saved for
  // the old one can't show its wish on the new one.
  return outlet ? <Cards key={outlet.id} outlet={outlet} /> : null;
}

function Cards({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const facts = useGuestFacts(outlet);
  const isOffline = useOnlineStatus() === 'offline';
  // Without a way to start, the table card is left out altogether, switch included. The book card
  // doesn't depend on it.
  const start = useGuestStart();
  return (
    <View style={styles.cards}>
      {isOffline && <Note>{t(shopKey(outlet.vertical, 'guest.reason.offline'))}</Note>}
      <BookCard outlet={outlet} photos={facts.photos} />
      {start && mejaOffered(outlet) && <TableCard outlet={outlet} facts={facts} start={start} />}
    </View>
  );
}

/** A feature of the outlet: it shows the wish at once, and the outlet's own state when that was refused. */
function useModule(outlet: Outlet, module: OutletModuleKey) {
  const t = useT();
  const toast = useToast();
  // Null when no save is under way. Until then it outranks the outlet's own state, false as much
  // as true, which is why it is read with ?? and not with ||.
  const [wanted, setWanted] = useState<boolean | null>(null);
  const isOffline = useOnlineStatus() === 'offline';
  return {
    on: wanted ?? moduleState(outlet, module) === 'on',
    locked: wanted !== null || isOffline,
    async set(on: boolean) {
      setWanted(on);
      try {
        await trackSave(putOutletModule(outlet.id, module, on));
      } catch (error) {
        toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });
      } finally {
        // Runs after success and failure alike. From here the switch follows the outlet again:
        // after a refusal it falls back to the state it had, and it can be used once more.
        setWanted(null);
      }
    },
  };
}

/**
 * The row about photos appears only when some are missing: 12 of 30 shows it, while 30 of 30, an
 * empty menu or an unknown count hides it. The button to try the book doesn't look at the switch,
 * so staff can see the book before guests may.
 */
function BookCard({ outlet, photos }: { outlet: Outlet; photos: GuestFacts['photos'] }) {
  const t = useT();
  const book = useModule(outlet, 'buku_menu');
  const open = useOpenBook();
  return (
    <SettingsCard
      icon={I.BookOpen}
      title={t(shopKey(outlet.vertical, 'menuPop.book.title'))}
      desc={t(shopKey(outlet.vertical, 'guest.book.desc'))}
    >
      <ToggleRow
        label={t(shopKey(outlet.vertical, 'guest.book.switch'))}
        desc={t('guest.book.switchDesc')}
        value={book.on}
        disabled={book.locked}
        onChange={(on) => void book.set(on)}
      />
      {photos !== null && photos.withPhoto < photos.total && (
        <SettingsRow
          label={t(shopKey(outlet.vertical, 'guest.photosTpl'), { n: photos.withPhoto, total: photos.total })}
          desc={t(shopKey(outlet.vertical, 'guest.photosDesc'))}
          controlEnd
        >
          <GhostButton onPress={() => openView('menu')}>{t('guest.addPhotos')}</GhostButton>
        </SettingsRow>
      )}
      <MenuBookLook outlet={outlet}>
        <GhostButton icon={I.Eye} onPress={() => void open()}>
          {t(shopKey(outlet.vertical, 'guest.book.tryNow'))}
        </GhostButton>
      </MenuBookLook>
    </SettingsCard>
  );
}

/**
 * With no tables the switch can't be turned on, but one that is on can still be turned off. An
 * unknown count locks nothing. Preferences and the start button appear only while the module is
 * on, or wished to be.
 */
function TableCard(props: { outlet: Outlet; facts: GuestFacts; start: () => void }) {
  const { outlet, facts, start } = props;
  const t = useT();
  const toast = useToast();
  const meja = useModule(outlet, 'mode_meja');
  // A missing PIN is named before missing tables, so staff see one reason at a time. The start
  // button stays pressable with a reason present; it then repeats it in a toast instead of
  // starting.
  const blocked = tryBlockedKey(facts);
  // An outlet where guests pay first gets its own description, since ordering goes differently
  // there.
  return (
    <SettingsCard
      icon={I.Plate}
      title={t('menuPop.meja.title')}
      desc={t(outletPayMode(outlet) === 'pay_first' ? 'guest.meja.paidFirst' : 'guest.meja.desc')}
    >
      <ToggleRow
        label={t('guest.meja.switch')}
        desc={t('guest.meja.switchDesc')}
        value={meja.on}
        disabled={meja.locked || (facts.tableCount === 0 && !meja.on)}
        onChange={(on) => void meja.set(on)}
      />
      {blocked && (
        <View style={styles.note}>
          <Note tone="gold">{t(blocked)}</Note>
        </View>
      )}
      {meja.on && facts.soleTill && (
        <View style={styles.note}>
          <Note>{t('guest.meja.soleTill')}</Note>
        </View>
      )}
      {meja.on && <MejaPrefsRows outletId={outlet.id} />}
      {meja.on && (
        <View style={styles.start}>
          <GhostButton
            icon={I.Table}
            onPress={() => (blocked ? toast.show(t(blocked), { tone: 'warn', wrap: true }) : start())}
          >
            {t('guest.meja.tryNow')}
          </GhostButton>
        </View>
      )}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 16 },
  note: { paddingVertical: 12 },
  start: { alignItems: 'flex-end', paddingBottom: 16 },
});
