/*
 * Checks that size parameters are set or removed without relying on URLSearchParams.size.
 */
import { expect, test } from 'vitest';
import { smallPhoto, wholePhoto } from './photo-address';

// Phones from before 2023 don't have it.
Reflect.deleteProperty(URLSearchParams.prototype, 'size');

// In the second row v keeps its place, as set replaces existing parameters where they stand.
test.each([
  ['/anh.jpg', '/anh.jpg?width=384&height=384', '/anh.jpg'],
  ['/anh.jpg?width=10&v=2&height=5', '/anh.jpg?width=384&v=2&height=384', '/anh.jpg?v=2'],
])('%s comes small and whole', (address, small, whole) => {
  expect([smallPhoto(address, 384), wholePhoto(address)]).toEqual([small, whole]);
});
