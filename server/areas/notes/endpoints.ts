import { pageOf, pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { allNotes, groups, likes, notesIn, publishedNotes, read, setLike } from './notes'

shop.forAnyone('/notes/api/notes/group', () => groups)

shop.forAnyone('/notes/api/notes/page', (form, visitor) => pageOf(notesIn(form.number('group_id'), visitor), form))

shop.forAnyone('/notes/api/notes/lists', (form, visitor) =>
  pickedOf(allNotes(visitor), form, 'note_id_arr', 'note_id') ?? publishedNotes(visitor).slice(0, form.number('num')))

shop.forAnyone('/notes/api/notes/detail', (form, visitor) => read(form.pick('note_id', publishedNotes()).note_id, visitor))

shop.forMember('/notes/api/record/isDianzan', (form, member) => likes(form.number('note_id'), member) ? 1 : 0)
shop.forMember('/notes/api/record/add', (form, member) => setLike(form.pick('note_id', publishedNotes()).note_id, member, true))
shop.forMember('/notes/api/record/delete', (form, member) => setLike(form.pick('note_id', allNotes()).note_id, member, false))
