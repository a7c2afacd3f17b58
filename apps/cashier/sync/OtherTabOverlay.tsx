/*
 * Tells that another tab is at work and offers to go on in this one. A press marks the sheet as
 * busy, permits the next unload and then starts the takeover.
 */
import { useState } from 'react';
import { takeOverStorage } from '../api/storage/fastStorage';
import { allowNextUnload } from '../api/storage/saveGuard';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Only one tab may work: each would undo what the other has saved. */
export function OtherTabOverlay() {
  const t = useT();
  const theme = useThemeOnly();
  const [busy, setBusy] = useState(false);
  return (
    <ButtonSheet
      title={t('otherTab.title')}
      icon={I.Layers}
      iconTone="gold"
      busy={busy}
      label={t('otherTab.useHere')}
      onPress={() => {
        // Nothing here sets busy back, so the sheet stays busy until it is unmounted.
        setBusy(true);
        // Comes before the takeover, so that the permission is already in place if the page is
        // unloaded as a result.
        allowNextUnload();
        void takeOverStorage();
      }}
    >
      <Text style={[body, { color: theme.textSub }]}>{t('otherTab.body')}</Text>
    </ButtonSheet>
  );
}

const body = { fontSize: 15, lineHeight: 22 } as const;
