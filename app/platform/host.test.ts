import { expect, test, vi } from 'vitest';
import { pageHost } from './host';

function hostBridge() {
  const sent: string[] = [];
  const postMessage = (message: string) => sent.push(message);
  const bridge = { postMessage, onmessage: null as ((event: { data: unknown }) => void) | null };
  return { bridge, sent };
}

test.each([
  ['AppModeType', ['1'], String.raw`{"method":"AppModeType","arguments":["\"1\""]}`],
  ['ActionLogout', [], '{"method":"ActionLogout","arguments":[]}'],
  [
    'ActionLogin',
    [{ Token: 'a' }, { UserName: 'lan' }],
    String.raw`{"method":"ActionLogin","arguments":["\"{\\\"Token\\\":\\\"a\\\"}\"","\"{\\\"UserName\\\":\\\"lan\\\"}\""]}`,
  ],
])('the host is told %s with the text that it expects', (method, values, text) => {
  const { bridge, sent } = hostBridge();
  pageHost(bridge).call(method, ...values);
  expect(sent).toEqual([text]);
});

test.each([
  [String.raw`{"method":"DataDeviceToken","arguments":"\"abc\""}`, 'DataDeviceToken', 'abc'],
  [
    String.raw`{"method":"ActionUpdateToken","arguments":"\"{\\\"AccessToken\\\":\\\"a\\\"}\""}`,
    'ActionUpdateToken',
    '{"AccessToken":"a"}',
  ],
  ['{"method":"ExpiredToken"}', 'ExpiredToken', ''],
])('%s is heard as %s with "%s"', (data, method, argument) => {
  const { bridge } = hostBridge();
  const handler = vi.fn();
  pageHost(bridge).listen(handler);
  bridge.onmessage?.({ data });
  expect(handler.mock.calls).toEqual([[method, argument]]);
});

test('what is no call is not heard', () => {
  const { bridge } = hostBridge();
  const handler = vi.fn();
  pageHost(bridge).listen(handler);
  for (const data of ['no JSON', 'null', '{"method":7}', { method: 'ExpiredToken' }]) {
    bridge.onmessage?.({ data });
  }
  expect(handler).not.toHaveBeenCalled();
});
