/*
 * Lets somebody pick a day in a month grid and hands back a mark with that day. A tap in the grid
 * only changes the day on the button; the button saves it. An existing mark keeps its way of
 * paying, and without one that comes from `newMark`.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import type { PreorderMark } from '../../order/cartLine';
import { MOST_DAYS_AHEAD, newMark, outletToday } from './newMark';

/** On which day the goods are there. */
export function DaySheet(props: {
  title: string;
  /** Of the catalog. */
  item?: Pick<CatalogItem, 'preorder_lead_days'> | undefined;
  mark: PreorderMark | undefined;
  onSave: (mark: PreorderMark) => void;
  /** They go home now after all. */
  onTakeNow?: (() => void) | undefined;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const usual = newMark(useTitipanSettings(useTillOutlet()?.id), props.item);
  // Undefined until a day is tapped, so that until then the proposal can still follow settings
  // that arrive late.
  const [picked, pick] = useState<string>();
  const today = outletToday();
  const before = props.mark?.readyDate;
  // A tapped day wins, then the day of the mark unless it has passed, then the usual one. If today
  // is the 10th and the usual day the 11th, a mark for the 8th opens on the 11th and a mark for
  // the 12th on the 12th.
  const day = picked ?? (before && before >= today ? before : usual.readyDate);
  return (
    <ButtonSheet
      icon={I.Calendar}
      title={t('preorderCart.dayTitle')}
      subtitle={props.title}
      width={460}
      onClose={props.onClose}
      beside={
        props.onTakeNow && <GhostButton onPress={props.onTakeNow}>{t('preorderCart.takeNow')}</GhostButton>
      }
      testID="preorder-day"
      label={t('preorderCart.ready', { day: dayLabel(day, locale) })}
      onPress={() => props.onSave({ ...(props.mark ?? usual), readyDate: day })}
    >
      <MonthGrid from={day} to={day} earliest={today} today={addDays(today, MOST_DAYS_AHEAD)} onPick={pick} />
    </ButtonSheet>
  );
}
