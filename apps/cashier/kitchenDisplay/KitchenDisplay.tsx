import type { KitchenState } from '@meradin/wire/bills/bills';
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { translateApiError } from '../api/http/translateApiError';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { LangSwitcher } from '../kit/LanguageSwitcher';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { StatusLabel } from '../kit/settings/StatusLabel';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { useKeepAwake } from '../platform/keepAwake';
import { enterPhase } from '../shell/boot/rootState';
import { useMinuteClock } from '../sync/useMinuteClock';
import { KitchenCardView } from './KitchenCardView';
import { type KitchenCard, kitchenCards } from './kitchenCards';
import { exitKitchenMode, type KitchenPairing, useKitchenPairing } from './kitchenPairing';
import { useKitchenBoard } from './useKitchenBoard';

const CARD_WIDTH = 320;

export function KitchenDisplay() {
  useKeepAwake();
  const pairing = useKitchenPairing();
  return pairing && <Board pairing={pairing} />;
}

/** What the kitchen has to make, the oldest first, and beside it what waits to be brought to the guests. */
function Board({ pairing }: { pairing: KitchenPairing }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const insets = useSafeAreaInsets();
  const locale = langToLocale(useCurrentLang());
  const now = useMinuteClock(true);
  const { rows, moved, connection, move } = useKitchenBoard(pairing.outletId);
  const [leaving, setLeaving] = useState(false);
  const cards = kitchenCards(rows, moved, locale);
  const cooking = cards.filter(({ state }) => state !== 'ready');
  const ready = cards.filter(({ state }) => state === 'ready');
  const isOnline = connection === 'online';

  const onMove = (lineIds: string[], state: KitchenState) => {
    move(lineIds, state).catch((error) => toast.show(translateApiError(error, t), { tone: 'danger' }));
  };
  const leave = async (to: 'out' | 'kitchenPair') => {
    await exitKitchenMode();
    enterPhase(to);
  };

  return (
    <View style={[styles.screen, { backgroundColor: theme.frameBg, paddingTop: insets.top }]}>
      <View style={styles.bar}>
        <Text role="heading" style={styles.heading}>
          {t('kitchenMode.title')}
        </Text>
        {connection !== 'loading' && (
          <StatusLabel
            label={t(isOnline ? 'kitchenMode.online' : 'kitchenMode.offline')}
            dot={isOnline ? theme.tonesGreen.border : theme.tonesRose.border}
            color={isOnline ? theme.textSub : theme.tonesRose.fg}
          />
        )}
        <View style={styles.space} />
        <LangSwitcher compact />
        <GhostButton icon={I.Logout} onPress={() => setLeaving(true)}>
          {t('kitchenMode.leave')}
        </GhostButton>
      </View>
      {connection !== 'loading' && cards.length === 0 ? (
        <View style={styles.empty}>
          <I.Check size={48} color={theme.textMuted} />
          <Text style={styles.emptyTitle}>{t('kitchenMode.empty')}</Text>
        </View>
      ) : (
        <ScrollView contentContainerStyle={[styles.page, { paddingBottom: 16 + insets.bottom }]}>
          <Columns cards={cooking} now={now} onMove={onMove} />
          {ready.length > 0 && (
            <>
              <Text style={[styles.section, { color: theme.textSub }]}>
                {t('kitchenMode.readyTpl', { count: ready.length })}
              </Text>
              <Columns cards={ready} now={now} onMove={onMove} />
            </>
          )}
        </ScrollView>
      )}
      {leaving && (
        <ModalSheet
          open
          title={t('kitchenMode.leaveTitle')}
          width={440}
          onClose={() => setLeaving(false)}
          footer={
            <PrimaryCta
              label={t('kitchenMode.leave')}
              onPress={() => void leave('out')}
              style={{ flex: 1 }}
            />
          }
        >
          <Text style={styles.words}>{t('kitchenMode.leaveBody')}</Text>
        </ModalSheet>
      )}
      {connection === 'unpaired' && (
        <ModalSheet
          open
          title={t('kitchenMode.unpaired.title')}
          width={520}
          footer={
            <PrimaryCta
              label={t('kitchenMode.unpaired.action')}
              onPress={() => void leave('kitchenPair')}
              style={{ flex: 1 }}
            />
          }
        >
          <Text style={styles.words}>{t('kitchenMode.unpaired.body')}</Text>
        </ModalSheet>
      )}
    </View>
  );
}

/** Cards are of all heights: each goes below the one before it in its column, so that their order can be followed. */
function Columns(props: {
  cards: readonly KitchenCard[];
  now: number;
  onMove: (lineIds: string[], state: KitchenState) => void;
}) {
  const count = Math.max(1, Math.floor(useWindowDimensions().width / CARD_WIDTH));
  return (
    <View style={styles.columns}>
      {Array.from({ length: count }, (_, column) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: columns are places, not things
        <View key={column} style={styles.column}>
          {props.cards
            .filter((_card, at) => at % count === column)
            .map((card) => (
              <KitchenCardView key={card.key} card={card} now={props.now} onMove={props.onMove} />
            ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  heading: { fontSize: 22, lineHeight: 28, fontWeight: '800' },
  space: { flex: 1 },
  page: { paddingHorizontal: 12, gap: 12 },
  section: { fontSize: 16, lineHeight: 22, fontWeight: '700', paddingTop: 8, paddingHorizontal: 4 },
  columns: { flexDirection: 'row', gap: 12 },
  column: { flex: 1, minWidth: 0, gap: 12 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  emptyTitle: { fontSize: 22, lineHeight: 30, fontWeight: '700', textAlign: 'center' },
  words: { fontSize: 15, lineHeight: 22 },
});
