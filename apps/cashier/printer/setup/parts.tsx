/*
 * Holds the small pieces from which the setup steps are built: a row to choose, a titled group, a
 * text link and a busy line. They keep no state; callers pass in texts already translated and get
 * taps back through `onPress`. Colours come from the theme at render, sizes from the shared styles
 * at the end.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { I, type IconComponent } from '../../kit/icons/I';
import { Spinner } from '../../kit/motion/Spinner';
import { Press } from '../../kit/Press';
import { IconChip } from '../../kit/settings/IconChip';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Something to choose: a printer, or a way to one. */
export function DeviceRow(props: {
  name: string;
  about: string;
  /**
   * Falls back to the printer icon; the simulated printers pass a monitor instead.
   */
  icon?: IconComponent;
  /** Stands at the right, such as "Pilih"; the likely choice has it in colour. */
  action: string;
  /**
   * Changes only the colours of the action label. The scan lists set it on their first row, so at
   * most one row in each stands out.
   */
  isLikely?: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  // Renamed with a capital because JSX takes a lowercase tag for a built-in element.
  const { icon: Icon = I.Print, isLikely } = props;
  return (
    <Press
      label={`${props.action} ${props.name}`}
      onPress={props.onPress}
      style={[styles.row, { backgroundColor: theme.chip }]}
    >
      <Icon size={22} color={theme.textSub} />
      <View style={styles.words}>
        <Text style={styles.name}>{props.name}</Text>
        <MutedText style={styles.about}>{props.about}</MutedText>
      </View>
      <View style={[styles.action, { backgroundColor: isLikely ? theme.brandTint : theme.raised }]}>
        <Text style={[styles.actionText, { color: isLikely ? theme.brandText : theme.textSub }]}>
          {props.action}
        </Text>
      </View>
    </Press>
  );
}

/**
 * The head appears if there is a title or something at the right. Callers may pass `false` as
 * `right`, as the scan lists do while they run, and then the title stands alone.
 */
export function Group(props: { title?: string; right?: ReactNode; children?: ReactNode }) {
  return (
    <View style={styles.group}>
      {(props.title || props.right) && (
        <View style={styles.head}>
          <SubText role="heading" style={styles.title}>
            {props.title}
          </SubText>
          {props.right}
        </View>
      )}
      {props.children}
    </View>
  );
}

export function TextLink(props: {
  label: string;
  icon?: IconComponent;
  onPress: () => void;
  /**
   * For a link that opens and closes something. Left undefined, as by the rescan links, it makes
   * no claim about being open or closed.
   */
  expanded?: boolean;
}) {
  const theme = useThemeOnly();
  // No default here, unlike in `DeviceRow`: a link without an icon is just its label.
  const { icon: Icon } = props;
  return (
    <Press label={props.label} onPress={props.onPress} expanded={props.expanded} style={styles.link}>
      {Icon && <Icon size={18} color={theme.brandText} />}
      <Text style={[styles.linkText, { color: theme.brandText }]}>{props.label}</Text>
    </Press>
  );
}

/** Something is under way. */
export function Busy({ children }: { children: string }) {
  // Takes a plain string, since the text goes straight into one `SubText` beside the spinner.
  return (
    <View style={styles.busy}>
      <IconChip>
        <Spinner size={20} />
      </IconChip>
      <SubText style={styles.busyText}>{children}</SubText>
    </View>
  );
}

/**
 * `flex: 1` on `title` and `words` takes up the free width, which pushes the link or the action
 * label to the right edge.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingVertical: 10,
    paddingLeft: 16,
    paddingRight: 12,
    borderRadius: 16,
  },
  words: { flex: 1, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
  action: { minHeight: 32, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 10 },
  actionText: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  group: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: 32 },
  title: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '700' },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 8 },
  linkText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  busy: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  busyText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
});
