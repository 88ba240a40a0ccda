/*
 * Lists today's dishes on the classic home and offers the meal tasks beside them. The list comes
 * from the dashboard through Counted, and the button leads back to the home, which asks for the
 * task and opens the page. Without dishes the whole card is absent, and the button with it.
 */
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { HtmlText } from '#ui/texts/html-text.tsx';
import { Counted } from '../../cards/counted';
import type { ClassicHome } from '../classic-home';
import styles from './dishes-card.module.css';
import { ListCard } from './list-card';

/**
 * A dish is read by name alone, and two may have the same name, so the index is the key. A dish
 * without a name becomes an empty string and still takes up a row.
 */
export function DishesCard({ home }: { home: ClassicHome }) {
  return (
    <Counted of={home.dashboard} figure="dishes">
      {(dishes) =>
        !!dishes?.length && (
          <ListCard
            title={t('daily_menu')}
            icon="ic_menu"
            action={
              <IconButton
                icon="EllipsisVertical"
                label={t('Thực đơn')}
                onClick={() => home.chooseMealTask()}
              />
            }
          >
            {dishes.map(({ DishName = '' }, index) => (
              <li key={index} className={styles.dish}>
                <HtmlText html={DishName} />
              </li>
            ))}
          </ListCard>
        )
      }
    </Counted>
  );
}
