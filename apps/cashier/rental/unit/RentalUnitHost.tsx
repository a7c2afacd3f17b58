import type { RentalConfig } from '@meradin/domain/rental/config';
import { type ComponentType, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { changeDesk } from '../../booking/desk';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { tileTone } from '../board/tileTone';
import type { BoardTile } from '../board/useRentalTiles';
import { OutOfOrder } from '../OutOfOrder';
import { isOpenTable } from '../session/openTable';
import { isLive } from '../session/reading';
import { useRentalView } from '../session/useRentalBoard';
import { DoubleStart } from './DoubleStart';
import { LeftBillPane } from './LeftBillPane';
import { useWaitingForOwner } from './ownersAnswers';
import { PageHead } from './PageFrame';
import { PlayersPane } from './PlayersPane';
import { PlayingPane } from './PlayingPane';
import { CorrectPage } from './pages/CorrectPage';
import { DiscountPage } from './pages/DiscountPage';
import { FinePage, LateFinePage } from './pages/FinePage';
import { GuestPage } from './pages/GuestPage';
import { HistoryPage } from './pages/HistoryPage';
import { MissedPage } from './pages/MissedPage';
import { MorePage } from './pages/MorePage';
import { MovePage } from './pages/MovePage';
import { MovePlayerPage } from './pages/MovePlayerPage';
import { PausePage } from './pages/PausePage';
import { TimePage } from './pages/TimePage';
import type { UnitPageProps } from './pages/unitContext';
import { VoidPage } from './pages/VoidPage';
import { StartPane } from './StartPane';
import { useIsStarting } from './startDraft';
import { Unbilled } from './Unbilled';
import { closeUnitPage, openUnitPage, type UnitPage, useUnitPage } from './unitPage';
import type { UnitController } from './useUnitController';
import { WaitingForOwner } from './WaitingForOwner';

export interface RentalUnitHostProps {
  outletId: string;
  tile: BoardTile;
  code: string;
  config: RentalConfig;
  actions: UnitController;
  /** The sheet around it is called like the unit. */
  isTitled?: boolean;
  onClose: () => void;
  /** Its guests play elsewhere by now. */
  onMoved: (tableId: string) => void;
}

type PaneOfItsOwn = 'missed' | 'next' | 'bill' | 'decide';
const PAGES: Record<Exclude<UnitPage, PaneOfItsOwn>, ComponentType<UnitPageProps>> = {
  time: TimePage,
  pause: PausePage,
  more: MorePage,
  move: MovePage,
  guest: GuestPage,
  discount: DiscountPage,
  history: HistoryPage,
  correct: CorrectPage,
  fine: FinePage,
  void: VoidPage,
  movePlayer: MovePlayerPage,
};

/** Nothing of it can happen to a game that has ended meanwhile, at closing time or at another till. */
const WHILE_PLAYING = new Set<UnitPage | undefined>(['time', 'pause', 'move', 'guest', 'movePlayer']);

/** One unit: who plays there, what it comes to, and what can be done now; or the start of the next guests. */
export function RentalUnitHost(props: RentalUnitHostProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { tile, code, outletId, config, actions } = props;
  const { session, state, tableId } = tile;
  const look = tileTone(state, theme);
  const isUncleaned = state === 'tersedia' && tile.uncleaned !== undefined;
  const played = useRef<string | null>(null);
  if (session && isLive(session)) played.current = session.id;
  const { sessions, lastPlayed: lastOf } = useRentalView(outletId);
  const lastPlayed = lastOf.get(tableId);
  const playsAt = sessions.find(({ id }) => id === played.current)?.table_id ?? tableId;
  const follow = useEffectEvent((table: string) => table !== tableId && props.onMoved(table));
  useEffect(() => void follow(playsAt), [playsAt]);
  const page = useUnitPage(tableId);
  const codeOf = useCallback(
    (id: string) => config.units.find(({ table_id }) => table_id === id)?.code ?? '',
    [config],
  );
  const offset = outletUtcOffsetMin(outletId);
  const clock = (second: number) => fmtWall(second * 1000, offset, locale);
  const hasLeft = session !== null && !isLive(session);
  // Others may play while the last guests are still on their way to pay.
  const isNext = (hasLeft || tile.leftBill !== undefined) && page?.page === 'next';
  const isUnpaid = state === 'belum_bayar' || state === 'belum_ditagih';
  // A second tap on "start" must not stop and bill what the first one has begun.
  const isStarting = useIsStarting(tableId);
  const isFree = !session || isStarting || isNext || (hasLeft && !isUnpaid);
  /** Others play there already. */
  const past = tile.alsoUnbilled?.find(({ session: { id } }) => id === sessionOfPage(page?.draft));
  const unit = !isFree && {
    outletId,
    tableId,
    code,
    codeOf,
    config,
    actions,
    session: past?.session ?? session,
  };
  // Who decides between two starts, or about a bill, sees the request there.
  const questions = useWaitingForOwner().filter(
    ({ table_id, kind }) => table_id === tableId && kind !== 'resolve' && kind !== 'unbilled',
  );
  const mayOperate = useCan('rental.session.operate');
  const isMissed = page?.page === 'missed';
  const isTooLate = hasLeft && WHILE_PLAYING.has(page?.page);
  useEffect(() => {
    if (isTooLate) closeUnitPage();
  }, [isTooLate]);
  const Page = page && !isTooLate && page.page in PAGES ? PAGES[page.page as keyof typeof PAGES] : null;
  return (
    <View style={styles.pane} testID={`unit-pane-${code}`}>
      <View style={styles.head}>
        {!props.isTitled && (
          <Text role="heading" aria-level={2} numberOfLines={1} style={styles.code}>
            {code}
          </Text>
        )}
        <StatusLabel
          label={t(
            isUncleaned
              ? 'tables.status.dirty'
              : tile.right.kind === 'back'
                ? 'rental.card.overpaid'
                : `rental.state.${state}`,
          )}
          dot={isUncleaned ? theme.tonesGold.fg : look.dot}
          color={isUncleaned ? theme.tonesGold.fg : look.word}
        />
        {unit && !Page && !past && state !== 'dobel_mulai' && (
          <Press
            testID="unit-more"
            label={t('rental.do.more')}
            onPress={() => openUnitPage(tableId, 'more')}
            style={[styles.more, { backgroundColor: theme.chip }]}
          >
            <I.More size={20} color={theme.textSub} />
          </Press>
        )}
      </View>
      {!mayOperate && <Note>{t('rental.unit.mayNot')}</Note>}
      {!Page &&
        !isMissed &&
        questions.map((question) => <WaitingForOwner key={question.id} question={question} />)}
      {state === 'rusak' ? (
        <>
          <OutOfOrder
            outletId={outletId}
            tableId={tableId}
            isBroken
            reason={tile.line3.kind === 'note' ? tile.line3.text : ''}
          />
          {tile.booking && (
            <>
              <Note tone="gold">
                {t('rental.perlu.rusakTpl', { name: tile.booking.name, time: clock(tile.booking.at) })}
              </Note>
              <GhostButton
                testID="broken-booking"
                icon={I.Calendar}
                onPress={() => {
                  props.onClose();
                  changeDesk({ isOpen: true, tab: 'reservation' });
                }}
              >
                {t('reservasi.pickTable')}
              </GhostButton>
            </>
          )}
        </>
      ) : isMissed ? (
        <MissedPage outletId={outletId} tableId={tableId} code={code} config={config} />
      ) : !unit && page?.page === 'fine' && lastPlayed ? (
        <LateFinePage outletId={outletId} tableId={tableId} code={code} sessionId={lastPlayed} />
      ) : tile.leftBill && !isNext ? (
        <LeftBillPane
          outletId={outletId}
          tableId={tableId}
          orderId={tile.leftBill.orderId}
          right={tile.right}
          actions={actions}
        />
      ) : !unit ? (
        <>
          {isNext && (
            <PageHead
              code={code}
              tableId={tableId}
              from={session ? 'more' : undefined}
              title={t('rental.do.next')}
            />
          )}
          <StartPane
            outletId={outletId}
            tableId={tableId}
            code={code}
            config={config}
            uncleaned={tile.uncleaned}
            actions={props.actions}
            onStarted={() => {
              closeUnitPage();
              props.onClose();
            }}
          />
        </>
      ) : Page ? (
        <Page {...unit} />
      ) : past ? (
        <>
          <PageHead code={code} tableId={tableId} title={t('rental.state.belum_ditagih')} />
          <Unbilled {...unit} amount={past.minor ?? undefined} />
        </>
      ) : state === 'dobel_mulai' ? (
        <DoubleStart {...unit} />
      ) : state === 'belum_ditagih' ? (
        <Unbilled {...unit} amount={tile.right.kind === 'money' ? tile.right.minor : undefined} />
      ) : isOpenTable(unit.session) ? (
        <PlayersPane {...unit} />
      ) : (
        <PlayingPane {...unit} tile={tile} />
      )}
    </View>
  );
}

const sessionOfPage = (draft: { sessionId?: string } | undefined) => draft?.sessionId;

const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0, gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  code: { flex: 1, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  more: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
});
