/*
 * Draws an alert with an icon, two texts and a button, and beside it whatever the caller passes as
 * children. It holds no state: the button calls `onOpen`, and the caller decides what opens, such
 * as the sheet it has put into `children`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Notice } from '../kit/notice/Notice';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { noticeMargins, SP } from '../kit/theme/spacing';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.xs, marginBottom: SP.xs };

/** Tickets that somebody has to look after, with the way to them. */
export function TicketsBanner(props: {
  /**
   * `fg` colours the texts and the button's border, but not the icon, which comes already
   * coloured.
   */
  tone: { bg: string; fg: string };
  icon: ReactNode;
  title: string;
  text: string;
  /**
   * So many lines of `text` are shown at most; the rest is cut off.
   */
  lines: number;
  inset: string | undefined;
  onOpen: () => void;
  /**
   * Drawn next to the Notice, not within it, so a sheet is no part of the alert.
   */
  children: ReactNode;
}) {
  const t = useT();
  const { bg, fg } = props.tone;
  return (
    <>
      <Notice>
        <View
          role="alert"
          style={[styles.banner, { backgroundColor: bg }, noticeMargins(props.inset, OWN_MARGINS)]}
        >
          {props.icon}
          <View style={styles.texts}>
            <Text style={[styles.title, { color: fg }]}>{props.title}</Text>
            <Text numberOfLines={props.lines} style={[styles.text, { color: fg }]}>
              {props.text}
            </Text>
          </View>
          <Press onPress={props.onOpen} style={[styles.open, { borderColor: fg }]}>
            <Text style={[styles.title, { color: fg }]}>{t('kitchenPrintFailed.open')}</Text>
          </Press>
        </View>
      </Notice>
      {props.children}
    </>
  );
}

/**
 * `texts` takes the free width, so a long text wraps or is cut instead of pushing the button out.
 * `title` also serves the button's label.
 */
const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 14,
    paddingVertical: 8,
    paddingLeft: 14,
    paddingRight: 8,
  },
  texts: { flex: 1 },
  title: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  text: { fontSize: 13, lineHeight: 18 },
  open: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 12,
    borderWidth: 1.5,
  },
});
