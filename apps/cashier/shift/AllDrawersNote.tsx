import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { useThemeOnly } from '../kit/theme/useTheme';
import { NoteRow } from './NoteRow';

/** Several tills work on one shift, each perhaps with a drawer: what should be there lies in all of them together. */
export function AllDrawersNote({ tills }: { tills: readonly string[] | undefined }) {
  const t = useT();
  const theme = useThemeOnly();
  if (!tills || tills.length < 2) return null;
  const names = [...new Set(tills)].filter(Boolean).join(', ');
  return (
    <NoteRow
      tone={theme.tonesSteel}
      icon={I.Wallet}
      text={t('closeShift.allDrawersTpl', { n: tills.length, names })}
    />
  );
}
