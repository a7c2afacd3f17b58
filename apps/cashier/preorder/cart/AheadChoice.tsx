/*
 * Draws a chip for a mark that the caller keeps; no mark means that the goods are not ordered
 * ahead. Without one, a tap sends the proposal of `newMark` straight to `onChange`. With one, it
 * opens `DaySheet`, which closes before its answer is passed on: a changed mark, or undefined when
 * the goods are taken now.
 */
import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import type { PreorderMark } from '../../order/cartLine';
import { DaySheet } from './DaySheet';
import { newMark } from './newMark';

/** Of something that has no line yet: a first tap orders it for the usual day, a second one changes that. */
export function AheadChoice(props: {
  mark: PreorderMark | undefined;
  onChange: (mark: PreorderMark | undefined) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const settings = useTitipanSettings(useTillOutlet()?.id);
  // The sheet is mounted only while this is true, so a day that was tapped but not saved is
  // forgotten when it closes.
  const [isPicking, setPicking] = useState(false);
  const { mark, onChange } = props;
  return (
    <>
      <SelectChip
        selected={mark !== undefined}
        label={
          mark ? t('preorderCart.ready', { day: dayLabel(mark.readyDate, locale) }) : t('preorderCart.make')
        }
        onPress={() => (mark ? setPicking(true) : onChange(newMark(settings)))}
      />
      {isPicking && (
        <DaySheet
          title={t('preorderCart.make')}
          mark={mark}
          onSave={(picked) => {
            setPicking(false);
            onChange(picked);
          }}
          onTakeNow={() => {
            setPicking(false);
            onChange(undefined);
          }}
          onClose={() => setPicking(false)}
        />
      )}
    </>
  );
}
