/*
 * Takes someone through pay-outs that lack an explanation, one question at a time. useReview holds
 * the questions, the open one and the saving, and the parts drawn here read from that one object
 * and call back into it. An answer comes from the choices or from the suggestion on the main
 * button, and both go through the same save. A phone shows one question at a time, a wider screen
 * has all of them as tiles beside the open one. When none is open, the sums take the place of the
 * answers.
 */
import { StyleSheet, View } from 'react-native';
import { outletUtcOffsetMin } from '../../../api/outlet/outlets';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { fmtWall } from '../../../kit/format/clock';
import { outletDayTime } from '../../../kit/format/days';
import { fmtIDR } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { LargeSheet } from '../../../kit/modal/LargeSheet';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { CloseColumns } from '../../close/CloseColumns';
import { useCloseSize } from '../../close/closeSize';
import { NoteRow } from '../../NoteRow';
import { purposeLabel } from '../purposes';
import { Answered } from './Answered';
import { Answers } from './Answers';
import { QuestionTiles } from './QuestionTiles';
import type { UnclearPayOut } from './reviewRows';
import { Subject } from './Subject';
import { useReview } from './useReview';
import { useWhy } from './useWhy';

interface ReviewProps {
  outletId: string;
  payOuts: readonly UnclearPayOut[];
  /** The one to begin with. */
  startId?: string | undefined;
  onSaved: () => void;
  onClose: () => void;
}

/** Goes through the cash that nobody has explained. */
export function ReviewSheet({ outletId, payOuts, startId, onSaved, onClose }: ReviewProps) {
  const t = useT();
  const theme = useThemeOnly();
  const size = useCloseSize();
  const locale = useLocale();
  const review = useReview(outletId, payOuts, startId, onSaved);
  const why = useWhy(outletId);
  const { open, suggestion, left, categories, items, error } = review;
  const isSaving = open?.status === 'saving';
  const offset = outletUtcOffsetMin(outletId);
  // The first two words of the written time stand for the day, so this depends on outletDayTime
  // putting the day there. All pay-outs are counted, not just the open ones, so that times are
  // written alike throughout the sheet.
  const days = new Set(
    payOuts.map(({ at }) => outletDayTime(at, offset, locale).split(' ').slice(0, 2).join()),
  );
  // The day is left out when all the pay-outs fall on one. An empty name is dropped along with its
  // dot.
  const whenOf = ({ at, actorName }: { at: string; actorName: string }) => {
    const time = days.size > 1 ? outletDayTime(at, offset, locale) : fmtWall(Date.parse(at), offset, locale);
    return [time, actorName].filter(Boolean).join(' · ');
  };
  const about =
    left.count > 0
      ? t('pg.kat.leftTpl', { n: left.count, amount: fmtIDR(left.amount) })
      : t('pg.kat.allDone');
  // An error of the review as a whole goes before the refusal of a single row. The rows are
  // searched for a code because not each of them needs to have one.
  const failure =
    error ?? (open?.status === 'error' ? refusalOf(open.rows.find((row) => row.errorCode)) : null);

  // When t has no text for a code it gives the key back, and the general failure text is shown in
  // its place.
  function refusalOf(row: { errorCode?: string | undefined } | undefined) {
    const key = `pg.kat.err.${row?.errorCode}`;
    return t(key) === key ? t('pg.kat.failed') : t(key);
  }

  const subject = open && <Subject item={open} room={size.room} whenOf={whenOf} />;
  // A stale question gets a notice where the choices were, so it can't be answered from here. The
  // key on Answers makes it start anew for each question; without it the kind and the half-typed
  // name of the last one would carry over.
  const answers = open && (
    <View style={styles.answers}>
      {failure && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={failure} alert />}
      {open.status === 'stale' ? (
        <NoteRow tone={theme.tonesGold} icon={I.Info} text={t('pg.kat.stale')} />
      ) : (
        <Answers
          key={open.key}
          categories={categories}
          columns={size.isPhone ? 2 : 3}
          chosen={open.rows.find((row) => row.status === 'done')?.purpose}
          disabled={isSaving}
          onAnswer={(purpose) => void review.save(open, purpose)}
        />
      )}
    </View>
  );
  // Counts from 1, so the third of five is 3. The search is for the very same object, so the open
  // question has to be taken from items and not be a copy.
  const position = open && items.indexOf(open) + 1;
  // On a phone the tray holds the answers and the subject stands in the intro; otherwise the tray
  // holds the tiles and the paper both of the others. The foot follows the open question: a stale
  // one can only be passed, one with several rows that isn't done can be split, and with none open
  // it closes the sheet. Skipping and splitting are locked while a save is under way.
  return (
    <LargeSheet label={t('pg.kat.title')} onClose={onClose}>
      <CloseColumns
        size={size}
        title={t('pg.kat.title')}
        subtitle={
          size.isPhone && position
            ? `${t('pg.kat.positionTpl', { n: position, total: items.length })} · ${about}`
            : about
        }
        onClose={onClose}
        tray={
          size.isPhone ? (
            (answers ?? <Answered review={review} />)
          ) : (
            <QuestionTiles review={review} whenOf={whenOf} />
          )
        }
        intro={size.isPhone ? subject : undefined}
        paper={
          size.isPhone ? undefined : open ? (
            <>
              {subject}
              {answers}
            </>
          ) : (
            <Answered review={review} />
          )
        }
        foot={
          open?.status === 'stale' ? (
            <PrimaryCta label={t('pg.kat.next')} onPress={review.goOn} style={styles.main} />
          ) : open ? (
            <>
              {review.canSkip && (
                <GhostButton disabled={isSaving} onPress={review.skip}>
                  {t('pg.kat.skip')}
                </GhostButton>
              )}
              {open.rows.length > 1 && open.status !== 'done' && (
                <GhostButton disabled={isSaving} onPress={() => review.separate(open)}>
                  {t('pg.kat.split')}
                </GhostButton>
              )}
              <PrimaryCta
                testID="accept-suggestion"
                label={suggestion ? purposeLabel(suggestion.purpose, categories, t) : t('pg.kat.choose')}
                sub={suggestion && why(suggestion)}
                disabled={!suggestion && !isSaving}
                busy={isSaving}
                onPress={suggestion && (() => void review.save(open, suggestion.purpose))}
                style={styles.main}
              />
            </>
          ) : (
            <PrimaryCta label={t('pg.kat.close')} onPress={onClose} style={styles.main} />
          )
        }
      />
    </LargeSheet>
  );
}

/**
 * The main button takes the width that the buttons beside it leave.
 */
const styles = StyleSheet.create({
  answers: { gap: 12, paddingTop: 12 },
  main: { flex: 1 },
});
