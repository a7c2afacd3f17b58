/*
 * Shows a string of HTML in a sandboxed iframe and talks with it through window messages. A script
 * put in at the page's `<head>` offers the same `ReactNativeWebView.postMessage` as the native
 * view and turns incoming messages into calls of global functions. A page without exactly that tag
 * gets no channel.
 */
import { type CSSProperties, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { PageFrameProps } from './pageFrameProps';

/** Gives the page the channel that it has on Android. */
const CHANNEL = `<head><script>
window.ReactNativeWebView={postMessage:function(text){parent.postMessage(text,'*')}};
addEventListener('message',function(event){
  var call=event.source===parent&&event.data;
  if(call&&typeof window[call.name]==='function')window[call.name](call.value&&JSON.parse(call.value));
});</script>`;

const whole: CSSProperties = { border: 0, flex: 1, width: '100%', minHeight: 0 };

export function PageFrame({ ref, html, background, ...props }: PageFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  useImperativeHandle(ref, () => ({
    // The sandboxed page has an opaque origin, which no target but `*` would match.
    call: (name, value) => frame.current?.contentWindow?.postMessage({ name, value }, '*'),
  }));
  const hear = useEffectEvent((event: MessageEvent) => {
    // Messages from other windows and frames arrive here too, and are dropped.
    if (event.source === frame.current?.contentWindow) props.onMessage(event.data);
  });
  useEffect(() => {
    // `hear` sees the latest props at each message, so listening once is enough.
    globalThis.addEventListener('message', hear);
    return () => globalThis.removeEventListener('message', hear);
  }, []);
  return (
    <iframe
      ref={frame}
      title={props.label}
      // Without an origin of its own it can't read what the till has stored.
      sandbox="allow-scripts"
      srcDoc={html.replace('<head>', () => CHANNEL)}
      style={{ ...whole, background }}
      onLoad={props.onLoadEnd}
    />
  );
}
