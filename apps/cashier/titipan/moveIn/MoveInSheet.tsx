/*
 * Lets a shop type its handwritten notas into a list and turns each whole one into an order of
 * this till. Every edit goes through one function that keeps a blank row at the end, stores the
 * list and then shows it. Sending walks through the whole notas one after another: those that
 * succeed leave the list and are shown below it with their new number, those that are refused stay
 * with the reason. Any other failure ends the run, and the rest stays typed.
 */
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { apiErrorCode } from '../../api/http/errors';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import type { NotaScope } from '../../api/titipan/notaNumbers';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { Goods } from '../board/goods';
import { notaScopeOf } from '../intake/saveDropOff';
import { type MovedIn, moveIn } from './moveIn';
import { COLUMNS, PaperRow } from './PaperRow';
import {
  blankNota,
  isBlank,
  isWhole,
  keepTyped,
  type PaperNota,
  sameNumbers,
  typedNotas,
} from './paperNotas';

/** So far ahead nobody promises anything. */
const DAYS_AHEAD = 60;
/** Narrower than this, each nota is a card. */
const GRID_FROM = 900;

interface Props {
  outlet: Outlet;
  settings: TitipanSettings | null;
  goods: readonly Goods[];
  onClose: () => void;
}

/** The notas that a shop wrote by hand before it had this till: typed into one list, and moved in together. */
export function MoveInSheet(props: Props) {
  // Looked up once, so the number scope stays the same for as long as the sheet is open. Without
  // one, nothing is drawn.
  const [scope] = useState(() => notaScopeOf(props.outlet.id));
  return scope && <PaperList {...props} scope={scope} />;
}

function PaperList({ outlet, settings, goods, onClose, scope }: Props & { scope: NotaScope }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const isWide = useWindowDimensions().width >= GRID_FROM;
  // Fixed at opening, so the default day and the calendar don't shift while somebody types past
  // midnight.
  const [today] = useState(() => businessToday(clockNow(), outletClock(outlet)));
  // Starts from what was typed before in this scope, so a list that was left half done goes on
  // where it stopped.
  const [papers, setPapers] = useState(() => withNext(typedNotas(scope), today));
  const [moved, setMoved] = useState<readonly (MovedIn & { paper: PaperNota })[]>([]);
  // While busy, the rows, the button and the closing of the sheet are all switched off, so nobody
  // edits a nota that is on its way.
  const { busy, attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });
  const [dayOf, pickDay] = useState<string | null>(null);
  const same = useMemo(() => sameNumbers(papers, goods), [papers, goods]);
  const count = papers.filter(isWhole).length;

  // The sending loop waits for the server between notas, and the papers of its own render are old
  // by then. Each edit therefore builds on this ref, or a second removal would bring back the
  // first nota.
  const latest = useRef(papers);
  const edit = useCallback(
    (make: (all: readonly PaperNota[]) => readonly PaperNota[]) => {
      // Also after a removal, so the list never ends without a blank row, not even when the last
      // nota is gone.
      latest.current = withNext(make(latest.current), today);
      keepTyped(scope, latest.current);
      setPapers(latest.current);
    },
    [scope, today],
  );
  // Any correction takes the refusal off the row. The sending loop has to use edit for that
  // reason: through this function the refusal it sets would be wiped at once.
  const change = useCallback(
    (id: string, part: Partial<PaperNota>) =>
      edit((all) =>
        all.map((paper) => (paper.id === id ? { ...paper, ...part, refusal: undefined } : paper)),
      ),
    [edit],
  );
  const remove = useCallback((id: string) => edit((all) => all.filter((paper) => paper.id !== id)), [edit]);

  const send = useOneAtATime(async () => {
    const done: MovedIn[] = [];
    let refused = 0;
    await attempt(async () => {
      // The filter makes a list of its own, so removing and replacing rows on the way skips none,
      // and a refused nota isn't sent again in the same run.
      for (const paper of latest.current.filter(isWhole)) {
        try {
          const now = await moveIn(paper, { outlet, settings, scope });
          done.push(now);
          setMoved((all) => [{ ...now, paper }, ...all]);
          // Taken out straight after its own success, not at the end. If the second of three fails
          // on the connection, the first is already gone from the list and only two are left to
          // send.
          remove(paper.id);
        } catch (error) {
          // A till without a letter can take in none of them.
          if (!isRefusal(error) || apiErrorCode(error) === 'titipan_no_letter') throw error;
          // A refusal concerns this nota alone, so it is counted and the loop goes on with the
          // next.
          refused += 1;
          const refusal = translateApiError(error, t, 'titipanHandover.failed');
          // Corrected, it is another nota to the server.
          const again = { ...paper, id: newClientEventId(), refusal };
          // The new id takes the place of the old one in the same position, so the line numbers
          // stay. It is also the row's key and the client_event_id of the next attempt.
          edit((all) => all.map((each) => (each.id === paper.id ? again : each)));
        }
      }
    });
    // The queued ones are among the moved ones: three moved, one of them queued, and one refused
    // gives 3, 1 and 1, in the warning tone because of the refusal.
    const queued = done.filter(({ isQueued }) => isQueued).length;
    const told = [
      done.length > 0 && t('pindahan.moved', { n: done.length }),
      queued > 0 && t('pindahan.queued', { n: queued }),
      refused > 0 && t('pindahan.refused', { n: refused }),
    ].filter(Boolean);
    if (told.length > 0) toast.show(told.join(' · '), { tone: refused > 0 ? 'warn' : 'success', wrap: true });
  });

  // Looked up by id at each render, so the calendar shows the day as it is now and disappears when
  // its nota does.
  const picked = papers.find(({ id }) => id === dayOf);
  return (
    <ModalSheet
      onClose={busy ? undefined : onClose}
      icon={I.BookOpen}
      title={t('pindahan.title')}
      subtitle={t('pindahan.hint')}
      subtitleLines={2}
      width={isWide ? 1180 : 620}
      footer={
        <PrimaryCta
          testID="papers-send"
          label={count > 0 ? t('pindahan.save', { n: count }) : t('pindahan.saveNone')}
          disabled={count === 0 || busy}
          onPress={send}
          style={styles.send}
        />
      }
    >
      {isWide && (
        <View style={styles.head}>
          {(['number', 'name', 'phone', 'contents', 'rest', 'day'] as const).map((key) => (
            <Text key={key} numberOfLines={1} style={[COLUMNS[key], { color: theme.textSub }]}>
              {t(`pindahan.${key}`)}
            </Text>
          ))}
          <View style={styles.end} />
        </View>
      )}
      {papers.map((paper, at) => (
        <PaperRow
          key={paper.id}
          paper={paper}
          line={at + 1}
          same={same.get(paper.id)}
          isNext={at === papers.length - 1}
          onChange={change}
          onDay={pickDay}
          onDelete={remove}
          isWide={isWide}
          isBusy={busy}
        />
      ))}
      {moved.map(({ nota, paper }) => (
        <SubText key={paper.id} style={styles.moved}>
          {`${paper.number.trim()} → ${shortNota(nota)} ${paper.name.trim()}`}
        </SubText>
      ))}
      {picked && (
        <ModalSheet onClose={() => pickDay(null)} icon={I.Calendar} title={t('titipanForm.ready')}>
          <MonthGrid
            from={picked.day}
            to={picked.day}
            today={addDays(today, DAYS_AHEAD)}
            onPick={(day) => {
              change(picked.id, { day });
              pickDay(null);
            }}
          />
        </ModalSheet>
      )}
    </ModalSheet>
  );
}

/** Below the last nota there is always room for one more, on the same day as that. */
function withNext(papers: readonly PaperNota[], today: string): readonly PaperNota[] {
  // An empty list gets a first row for today. When the last row is still blank the same array
  // comes back, so there is never a second blank one below it.
  const last = papers.at(-1);
  return last && isBlank(last) ? papers : [...papers, blankNota(last?.day ?? today)];
}

/**
 * The head ends in an empty 44 wide cell with the same gap of 8, as wide as the delete cell of a
 * row; change one without the other and the columns no longer line up.
 */
const styles = StyleSheet.create({
  send: { flex: 1 },
  head: { flexDirection: 'row', gap: 8, paddingBottom: 4 },
  end: { width: 44 },
  moved: { paddingVertical: 4, fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
});
