import { pageOf, pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { read, summaries } from './articles'

shop.forAnyone('/api/article/page', form => pageOf(summaries(), form))

shop.forAnyone('/api/article/lists', form =>
  pickedOf(summaries(), form, 'article_id_arr', 'article_id') ?? summaries().slice(0, form.number('num')))

shop.forAnyone('/api/article/info', form => read(form.pick('article_id', summaries()).article_id))
