import { type ReactNode, type RefObject, useMemo } from 'react';
import type { ScrollView } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { scrollToRow } from '../../../kit/keyboard/scrollToRow';
import { SettingMarked } from '../../../kit/settings/settingMark';
import { forgetWantedRow, useWantedRow } from '../../../shell/settingsPanel';

const MARKED_MS = 1_600;

/** Around a panel: the row that somebody was led to comes into sight and is tinted for a moment. */
export function MarkedSettings(props: { scroll: RefObject<ScrollView | null>; children: ReactNode }) {
  const t = useT();
  const wanted = useWantedRow();
  const { scroll } = props;
  const mark = useMemo(
    () =>
      wanted && {
        label: t(wanted.labelKey),
        reveal(row: Parameters<typeof scrollToRow>[1]) {
          if (scroll.current) scrollToRow(scroll.current, row);
          setTimeout(() => forgetWantedRow(wanted), MARKED_MS);
        },
      },
    [wanted, scroll, t],
  );
  return <SettingMarked value={mark}>{props.children}</SettingMarked>;
}
