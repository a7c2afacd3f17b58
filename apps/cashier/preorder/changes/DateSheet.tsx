/*
 * Moves the day on which a preorder is promised to be ready. The picked day stays in local state
 * as a calendar day in the outlet's time offset and becomes the end of that day only when it is
 * sent. Saving posts one edit of the order and refreshes the board; the toast and the closing
 * follow only when the edit went through.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { postTitipanEdit } from '../../api/titipan/titipan';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { saidNumber, type Words } from '../../titipan/board/goodsWords';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import { canTell, type News, tellAction } from '../board/contact';
import { endOfDay } from '../board/dayText';
import type { Preorder } from '../board/preorder';

/** The server takes no day beyond it. */
const MOST_DAYS = 364;

/** The goods come later than was promised, or earlier. */
export function DateSheet(props: {
  preorder: Preorder;
  words: Words;
  onTell: (news: News) => void;
  onClose: () => void;
}) {
  const { preorder, words, onClose } = props;
  const { t, locale, time } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(preorder);
  const today = localDate(time.now, time.offsetMin);
  const before = localDate(Date.parse(preorder.ready_at), time.offsetMin);
  // A promise still ahead is where the grid opens; one for today or earlier opens a week on. With
  // today the 10th, a promise for the 12th starts at the 12th, one for the 10th at the 17th.
  const [day, pick] = useState(before > today ? before : addDays(today, 7));
  const save = async () => {
    // The reason is the same in every language: reports count it.
    const content = { reason: 'Ganti tanggal siap', ready_at: endOfDay(day, time.offsetMin) };
    // The signed fields are spread last, so they win over the content. No approval token goes
    // along, as this sheet asks for no approval.
    const sent = await send(content, (signed) =>
      postTitipanEdit(preorder.order_id, { ...content, ...signed }, null),
    );
    // Comes before the check on `sent`, so a failed edit reloads the board too.
    void preorderBoard.refresh(preorder.outlet_id);
    if (!sent) return;
    const about = { nota: saidNumber(preorder), day: dayLabel(day, locale) };
    toast.show(t('preorderDate.done', about), {
      tone: 'success',
      ...(canTell(preorder) && tellAction(t, () => props.onTell('date_changed'))),
    });
    onClose();
  };
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Calendar}
      title={t('preorderDate.title')}
      subtitle={`${saidNumber(preorder)} ${preorder.customer_name}`}
      width={460}
      testID="preorder-date"
      label={t('preorderDate.save', { day: dayLabel(day, locale) })}
      onPress={() => void save()}
    >
      <MonthGrid from={day} to={day} earliest={today} today={addDays(today, MOST_DAYS)} onPick={pick} />
    </ButtonSheet>
  );
}
