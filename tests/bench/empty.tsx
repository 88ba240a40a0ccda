// The least that a page on this stack can be: what the app's start is measured against.
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { createRoot } from 'react-dom/client';

class Greeting {
  text = 'Xin chào';

  constructor() {
    makeAutoObservable(this);
  }
}

const Page = observer(({ greeting }: { greeting: Greeting }) => <h1>{greeting.text}</h1>);

const root = document.getElementById('root');
if (root) createRoot(root).render(<Page greeting={new Greeting()} />);
