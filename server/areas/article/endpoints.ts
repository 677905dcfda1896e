import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { read, summaries } from './articles'

shop.forAnyone('/api/article/page', form => pageOf(summaries(), form))

shop.forAnyone('/api/article/lists', form => {
  const chosen = form.text('article_id_arr').split(',').filter(Boolean).map(Number)
  return chosen.length ? summaries().filter(({ article_id }) => chosen.includes(article_id)) : summaries().slice(0, form.number('num'))
})

shop.forAnyone('/api/article/info', form => read(form.pick('article_id', summaries()).article_id))
