/*
 * Shows a string of HTML in a native web view and links it with the program in both directions.
 * What the page posts goes to `onMessage`, and `call` on the ref runs one of the page's global
 * functions. A failed load and an ended process both reach `onFailure`.
 */
import { useImperativeHandle, useRef } from 'react';
import { WebView } from 'react-native-webview';
import type { PageFrameProps } from './pageFrameProps';

const ALONE = ['*'];
const fill = { flex: 1 } as const;

export function PageFrame({ ref, html, background, ...props }: PageFrameProps) {
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({
    // `value` is put into the script as source text, so it has to be a valid expression such as
    // JSON. A function that the page doesn't have is passed over.
    call: (name, value = '') =>
      view.current?.injectJavaScript(`window.${name}&&window.${name}(${value});true;`),
  }));
  return (
    <WebView
      ref={view}
      source={{ html }}
      originWhitelist={ALONE}
      // Links in a text of the owner's lead nowhere.
      onShouldStartLoadWithRequest={({ url }) => /^(about:blank|data:text\/html)/.test(url)}
      setSupportMultipleWindows={false}
      // Pictures that were seen once are there without a connection too.
      cacheMode="LOAD_CACHE_ELSE_NETWORK"
      textZoom={props.textZoom}
      overScrollMode="never"
      bounces={false}
      accessibilityLabel={props.label}
      style={[fill, { backgroundColor: background }]}
      onMessage={({ nativeEvent }) => props.onMessage(nativeEvent.data)}
      onLoadEnd={props.onLoadEnd}
      onError={({ nativeEvent }) => props.onFailure(new Error(nativeEvent.description))}
      onRenderProcessGone={() => props.onFailure(new Error('The page’s process has ended.'))}
    />
  );
}
