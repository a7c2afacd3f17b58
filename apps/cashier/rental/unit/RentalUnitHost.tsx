import type { RentalConfig } from '@meradin/domain/rental/config';
import { type ComponentType, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { changeDesk } from '../../booking/desk';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { tileTone } from '../board/tileTone';
import type { BoardTile } from '../board/useRentalTiles';
import { OutOfOrder } from '../OutOfOrder';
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
import { isSessionPage, isTooLate, paneOf, type SessionPage, type UnitPane } from './paneOf';
import { StartPane } from './StartPane';
import { useIsStarting } from './startDraft';
import { Unbilled } from './Unbilled';
import { closeUnitPage, openUnitPage, useUnitPage } from './unitPage';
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

const PAGES: Record<SessionPage, ComponentType<UnitPageProps>> = {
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

/** One unit: who plays there, what it comes to, and what can be done now; or the start of the next guests. */
export function RentalUnitHost(props: RentalUnitHostProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { tile, code, outletId, config } = props;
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
  const opened = useUnitPage(tableId);
  const codeOf = useCallback(
    (id: string) => config.units.find(({ table_id }) => table_id === id)?.code ?? '',
    [config],
  );
  const isStarting = useIsStarting(tableId);
  // Who decides between two starts, or about a bill, sees the request there.
  const questions = useWaitingForOwner().filter(
    ({ table_id, kind }) => table_id === tableId && kind !== 'resolve' && kind !== 'unbilled',
  );
  const mayOperate = useCan('rental.session.operate');
  const isOver = isTooLate(tile, opened);
  useEffect(() => {
    if (isOver) closeUnitPage();
  }, [isOver]);
  const page = isOver ? null : opened;
  const pane = paneOf(tile, page, { isStarting, lastPlayed });
  const hasPage = page !== null && (page.page === 'missed' || isSessionPage(page.page));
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
        {pane.hasMore && (
          <IconButton
            icon={I.More}
            testID="unit-more"
            label={t('rental.do.more')}
            onPress={() => openUnitPage(tableId, 'more')}
            style={[styles.more, { backgroundColor: theme.chip }]}
          />
        )}
      </View>
      {!mayOperate && <Note>{t('rental.unit.mayNot')}</Note>}
      {!hasPage && questions.map((question) => <WaitingForOwner key={question.id} question={question} />)}
      <Pane {...props} pane={pane} codeOf={codeOf} />
    </View>
  );
}

function Pane(props: RentalUnitHostProps & { pane: UnitPane; codeOf: UnitPageProps['codeOf'] }) {
  const t = useT();
  const { pane, tile, code, codeOf, outletId, config, actions } = props;
  const { tableId } = tile;
  const unit = { outletId, tableId, code, codeOf, config, actions };
  switch (pane.kind) {
    case 'broken':
      return <BrokenPane {...props} />;
    case 'missed':
      return <MissedPage {...unit} />;
    case 'lateFine':
      return <LateFinePage {...unit} sessionId={pane.sessionId} />;
    case 'leftBill':
      return <LeftBillPane {...unit} orderId={pane.bill.orderId} right={tile.right} />;
    case 'start':
      return (
        <>
          {pane.isNext && (
            <PageHead
              code={code}
              tableId={tableId}
              from={tile.session ? 'more' : undefined}
              title={t('rental.do.next')}
            />
          )}
          <StartPane
            {...unit}
            uncleaned={tile.uncleaned}
            onStarted={() => {
              closeUnitPage();
              props.onClose();
            }}
          />
        </>
      );
    case 'page': {
      const Page = PAGES[pane.page];
      return <Page {...unit} session={pane.session} />;
    }
    case 'unbilledBefore':
      return (
        <>
          <PageHead code={code} tableId={tableId} title={t('rental.state.belum_ditagih')} />
          <Unbilled {...unit} session={pane.session} amount={pane.minor ?? undefined} />
        </>
      );
    case 'double':
      return <DoubleStart {...unit} session={pane.session} />;
    case 'unbilled': {
      const amount = tile.right.kind === 'money' ? tile.right.minor : undefined;
      return <Unbilled {...unit} session={pane.session} amount={amount} />;
    }
    case 'players':
      return <PlayersPane {...unit} session={pane.session} />;
    case 'playing':
      return <PlayingPane {...unit} session={pane.session} tile={tile} />;
  }
}

/** Whoever has booked it has to be told, and wants another one. */
function BrokenPane({ outletId, tile, onClose }: RentalUnitHostProps) {
  const t = useT();
  const locale = useLocale();
  const { booking, line3, tableId } = tile;
  const clock = (second: number) => fmtWall(second * 1000, outletUtcOffsetMin(outletId), locale);
  return (
    <>
      <OutOfOrder
        outletId={outletId}
        tableId={tableId}
        isBroken
        reason={line3.kind === 'note' ? line3.text : ''}
      />
      {booking && (
        <>
          <Note tone="gold">
            {t('rental.perlu.rusakTpl', { name: booking.name, time: clock(booking.at) })}
          </Note>
          <GhostButton
            testID="broken-booking"
            icon={I.Calendar}
            onPress={() => {
              onClose();
              changeDesk({ isOpen: true, tab: 'reservation' });
            }}
          >
            {t('reservasi.pickTable')}
          </GhostButton>
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // With `flex: 1` it, and each list in it, has no height in a sheet that is as high as its content.
  pane: { flexGrow: 1, flexShrink: 1, minHeight: 0, gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  code: { flex: 1, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  more: { borderRadius: 14 },
});
