/** The application around the web view. Every value travels as JSON text, encoded once more. */
export interface Host {
  call(method: string, ...values: unknown[]): void;
  /** The host's calls: the method, and its argument decoded once. */
  listen(handler: (method: string, argument: string) => void): void;
}

/** The object that the web view puts into the page, under the name of the channel. */
interface HostBridge {
  postMessage(message: string): void;
  onmessage: ((event: { data: unknown }) => void) | null;
}

declare global {
  interface Window {
    ServiceNative?: HostBridge;
  }
}

export function pageHost(bridge: HostBridge | undefined = window.ServiceNative): Host {
  return {
    call(method, ...values) {
      const message = JSON.stringify({ method, arguments: values.map(encode) });
      if (!bridge) return console.debug('No host application for', method);
      try {
        bridge.postMessage(message);
      } catch (error) {
        console.debug('Có lỗi khi gửi dữ liệu sang native', error);
      }
    },
    listen(handler) {
      if (!bridge) return;
      bridge.onmessage = ({ data }) => {
        const call = decode(data);
        if (!isCall(call)) return console.debug('The host sent no call');
        const argument = decode(call.arguments);
        handler(call.method, typeof argument === 'string' ? argument : '');
      };
    },
  };
}

/** A text is encoded once; anything else is JSON text first, which the receiver decodes again. */
function encode(value: unknown): string {
  return JSON.stringify(typeof value === 'string' ? value : JSON.stringify(value));
}

function decode(text: unknown): unknown {
  try {
    return typeof text === 'string' ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

function isCall(value: unknown): value is { method: string; arguments?: unknown } {
  return (
    typeof value === 'object' &&
    value !== null &&
    'method' in value &&
    typeof value.method === 'string'
  );
}
