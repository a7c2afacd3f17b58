import type { ScrollView, View } from 'react-native';

const ABOVE = 16;

/** Brings a row to the top of its scroll view. */
export function scrollToRow(scrollView: ScrollView, row: View): void {
  const content = scrollView.getNativeScrollRef()?.firstElementChild;
  const element = row as unknown as typeof content;
  if (!content || !element || !content.contains(element)) return;
  const y = element.getBoundingClientRect().y - content.getBoundingClientRect().y - ABOVE;
  scrollView.scrollTo({ y: Math.max(0, y), animated: true });
}
