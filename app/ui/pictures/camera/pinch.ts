/*
 * Turns the pointer events of an element into zoom values: it keeps the position of each finger
 * that is down and compares their distance with that at the last touch.
 */
import { type PointerEvent, useRef } from 'react';

type Point = { x: number; y: number };

/** Zooms with two fingers, and with two only. */
export function usePinch(currentZoom: () => number, zoomTo: (zoom: number) => void) {
  const fingers = useRef(new Map<number, Point>());
  const start = useRef({ distance: 1, zoom: 1 });

  const distance = () => {
    const [a, b] = [...fingers.current.values()];
    return a && b && fingers.current.size === 2 ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
  };
  const lift = ({ pointerId }: PointerEvent) => fingers.current.delete(pointerId);

  return {
    onPointerDown({ pointerId, clientX, clientY }: PointerEvent) {
      fingers.current.set(pointerId, { x: clientX, y: clientY });
      // Each new finger starts the measure afresh. A third makes the distance 0, which stops the
      // zooming until another finger comes down.
      start.current = { distance: distance(), zoom: currentZoom() };
    },
    onPointerMove({ pointerId, clientX, clientY }: PointerEvent) {
      if (!fingers.current.has(pointerId)) return;
      fingers.current.set(pointerId, { x: clientX, y: clientY });
      const { distance: before, zoom } = start.current;
      // With a start at 100 pixels and zoom 2, fingers 150 pixels apart give 2 * 150 / 100 = 3.
      if (before > 0 && distance() > 0) zoomTo((zoom * distance()) / before);
    },
    onPointerUp: lift,
    onPointerCancel: lift,
    onPointerLeave: lift,
  };
}
