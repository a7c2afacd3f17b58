import { addDays } from '@meradin/domain/schedule/businessDay';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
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
  const locale = langToLocale(useCurrentLang());
  const usual = newMark(useTitipanSettings(useTillOutlet()?.id), props.item);
  const [picked, pick] = useState<string>();
  const today = outletToday();
  const before = props.mark?.readyDate;
  const day = picked ?? (before && before >= today ? before : usual.readyDate);
  return (
    <ModalSheet
      open
      icon={I.Calendar}
      title={t('preorderCart.dayTitle')}
      subtitle={props.title}
      width={460}
      onClose={props.onClose}
      footer={
        <>
          {props.onTakeNow && (
            <GhostButton onPress={props.onTakeNow}>{t('preorderCart.takeNow')}</GhostButton>
          )}
          <PrimaryCta
            testID="preorder-day"
            label={t('preorderCart.ready', { day: dayLabel(day, locale) })}
            onPress={() => props.onSave({ ...(props.mark ?? usual), readyDate: day })}
            style={styles.save}
          />
        </>
      }
    >
      <MonthGrid from={day} to={day} earliest={today} today={addDays(today, MOST_DAYS_AHEAD)} onPick={pick} />
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ save: { flex: 1 } });
