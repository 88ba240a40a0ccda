/*
 * Offers to take in a request: as an observer it turns busy while isReceiving holds for that
 * request, and leaves the work to onReceive.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { Button } from '#ui/basics/button.tsx';
import { isReceiving } from '../actions';
import type { MedicineRequest } from '../records';

interface ReceiveButtonProps {
  app: App;
  request: MedicineRequest;
  onReceive: () => void;
}

export const ReceiveButton = observer(({ app, request, onReceive }: ReceiveButtonProps) => (
  <Button block busy={isReceiving(app, request)} onClick={onReceive}>
    Tiếp nhận đơn
  </Button>
));
