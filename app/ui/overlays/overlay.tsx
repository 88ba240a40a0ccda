import { observer } from 'mobx-react-lite';
import { type ComponentType, type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import type { Layers, ShownLayer } from '../layers';
import { useEntries } from './entries';
import styles from './overlay.module.css';

/** A title that shows, or a label for those who don't see the overlay. */
export type OverlayName = { title: ReactNode; label?: never } | { title?: never; label: string };

export interface OverlayOptions {
  /** Whether a tap beside it closes it. */
  dismissible?: boolean;
  /** Asked when the user wants to leave it; false keeps it open. */
  mayClose?: () => boolean | Promise<boolean>;
}

export interface OverlayProps<Options> {
  layer: Omit<ShownLayer<unknown>, 'id'>;
  options: Options;
  /** The user wants to leave it. */
  leave: () => void;
  children: ReactNode;
}

export interface OverlayViewProps<Options> extends OverlayProps<Options> {
  /** Told in which way: an 'outside-press' is a tap beside it. */
  leave: (reason?: unknown) => void;
  /** Where it stands in the page, so that a later layer covers it. */
  place: HTMLElement;
}

type OverlayView<Options> = ComponentType<OverlayViewProps<Options>>;

/**
 * A function that opens an overlay and resolves with what its content closes it with. The code of
 * its view is fetched when it is first opened, so that start-up doesn't wait for it.
 */
export function overlay<Options extends OverlayOptions>(
  fetchView: () => Promise<OverlayView<Options>>,
) {
  const Overlay = onFirstUse(fetchView);

  return <Result = void>(
    layers: Layers,
    options: Options,
    content: (close: (result?: Result) => void) => ReactNode,
  ): Promise<Result | undefined> =>
    layers.show<Result>((layer) => {
      const leave = () => {
        // A key press reaches every open overlay; only the one on top may follow it.
        if (layers.top?.id === layer.id && options.dismissible !== false) void layers.back();
      };
      return (
        <Overlay layer={layer} options={options} leave={leave}>
          {content(layer.close)}
        </Overlay>
      );
    }, options.mayClose);
}

function onFirstUse<Options>(fetchView: () => Promise<OverlayView<Options>>) {
  let fetched: OverlayView<Options> | undefined;

  return observer((props: OverlayProps<Options>) => {
    const { layer } = props;
    const { watch, leave } = useEntries(layer, props.leave);
    const [View, setView] = useState(() => fetched);
    const [place, setPlace] = useState<HTMLElement | null>(null);

    useEffect(() => {
      const show = (view: OverlayView<Options>) => {
        fetched = view;
        if (layer.open) setView(() => view);
        else layer.remove();
      };
      // Thrown while drawing, it closes the overlay and is told like all errors.
      const giveUp = (error: unknown) =>
        setView(() => {
          throw error;
        });
      if (fetched) show(fetched);
      else fetchView().then(show, giveUp);
    }, [layer]);

    useLayoutEffect(() => {
      if (View) layer.appear();
    }, [View, layer]);

    return (
      <>
        <div ref={setPlace} {...watch}>
          {View && place && <View {...props} leave={leave} place={place} />}
        </div>
        {/* A second tap would open it twice. */}
        {!View && layer.open && <div className={styles.coming} />}
      </>
    );
  });
}
