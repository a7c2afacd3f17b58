import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Notice } from '../../kit/notice/Notice';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { noticeMargins, SP } from '../../kit/theme/spacing';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCurrentView } from '../../shell/currentView';
import { MattersList } from './MattersList';
import { useMatters } from './useMatters';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.sm };
/** Where people come to the counter, or to their class. The door has the list itself. */
const SHOWN_IN = ['kasir', 'jadwal'];

/** Says where people are served that something waits for a decision. */
export function MattersBanner({ inset }: { inset?: string }) {
  const outlet = useTillOutlet();
  const isShown = SHOWN_IN.includes(useCurrentView());
  // Only services have members, classes or packages.
  return outlet?.vertical === 'service' && isShown ? <Banner outlet={outlet} inset={inset} /> : null;
}

function Banner({ outlet, inset }: { outlet: Outlet; inset: string | undefined }) {
  const t = useT();
  const { matters, reload } = useMatters(outlet);
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  const { bg, fg } = theme.tonesGold;
  // The next one must not open the list in the middle of a sale.
  if (matters.length === 0 && isOpen) setOpen(false);
  return (
    <>
      {matters.length > 0 && (
        <Notice>
          <Press
            onPress={() => setOpen(true)}
            testID="matters"
            style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, OWN_MARGINS)]}
          >
            <I.AlertTri size={20} color={fg} />
            <Text numberOfLines={1} style={[styles.text, { color: fg }]}>
              {t('matters.bannerTpl', { n: matters.length })}
            </Text>
            <I.Chevron size={18} color={fg} />
          </Press>
        </Notice>
      )}
      <ModalSheet open={isOpen} title={t('matters.title')} width={640} onClose={() => setOpen(false)}>
        <MattersList {...{ outlet, matters, reload }} onLeave={() => setOpen(false)} />
      </ModalSheet>
    </>
  );
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 14,
    paddingHorizontal: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '700' },
});
